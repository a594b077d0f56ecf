#pragma once

#include <vector>

#include "engine/Object.h"

// Rows of a list on a screen, copied from one row. It grows to the amount asked for and never shrinks.
template <class T>
class MiniPool : public std::vector<Ref<T>> {
 public:
  void Init(int amount, Object* row, Object* parent) {
    m_Row = row;
    m_Parent = parent;
    while (int(this->size()) < amount) {
      Object* copy = Object::Copy(*m_Row, m_Parent.Get());
      copy->SetLocalScale(1);
      this->push_back(copy->Get<T>());
    }
  }

 private:
  Ref<Object> m_Row, m_Parent;
};
