#pragma once

#include <algorithm>
#include <functional>
#include <optional>

#include "social/RankingRows.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UICanvas.h"

class Tabs;

// The rows of one list. Until it arrives a ring turns in their place, and words stand there when it has none.
class RankingList : public Component {
 public:
  FIELDS(Component, m_Row, Indicator, m_TextNothing)

  void Await();
  void End(int text = 0); // of waiting
  void Clear();
  bool IsAwaited() const { return m_IsAwaited; }
  bool IsEmpty() const { return m_Rows.empty(); }

  template <class Row>
  void Show(const std::vector<typename Row::Record>& records) {
    Clear();
    FillList(m_Rows, m_Row, records.size(), [&records](RankingRow& row, int i) {
      static_cast<Row&>(row).Setup(std::to_string(i + 1), records[size_t(i)]);
    });
  }

  int m_OwnPlace = 0; // the player's, counted from 1; 0 when he isn't on the list

 private:
  Ref<RankingRow> m_Row;
  std::vector<Ref<RankingRow>> m_Rows;
  Ref<Object> Indicator;
  Ref<Text> m_TextNothing;
  bool m_IsAwaited = false;
};

// A popup with a leaderboard: one list that is asked for at each opening, or two in tabs, the world and the player's
// country, which stay once both have come. It can be closed as soon as all have answered, or after a while.
class RankingBoard : public UICanvas {
 public:
  FIELDS(UICanvas, m_Lists, m_SecondsToClose, m_SelfRank, m_Tabs, NationTitleText, NationTitleImage)
  HANDLERS(UICanvas, OpenTab)
  enum List { WORLD, NATION };

  void Enabled() override;
  void Disabled() override;
  void OnClose() override;
  void OpenTab(int list);

 protected:
  virtual void Request(int list) = 0;
  virtual void ShowOwn() {} // where the player stands on the list that is looked at
  int OwnPlace() const;
  static const std::string& OwnID();
  static UserProfile OwnProfile();
  std::function<void()> Failed(int list); // for a request that the server never answers

  std::vector<Ref<RankingList>> m_Lists;
  Ref<RankingRow> m_SelfRank; // the player himself, below the lists
  int m_Shown = 0;

 private:
  Ref<Tabs> m_Tabs;
  Ref<Text> NationTitleText;
  Ref<Image> NationTitleImage;
  double m_SecondsToClose = 0, m_OpenedAt = 0;
};

template <class Row>
class Leaderboard : public RankingBoard {
 public:
  using Record = typename Row::Record;

  void LoadData(int list, const std::vector<Record>* received) { // null when there is none
    RankingList& rows = *At(m_Lists, size_t(list));
    const bool isEmpty = !received || received->empty();
    rows.End(isEmpty ? 1500 : 0);
    if (isEmpty || !IsActive()) return;
    std::vector<Record> records = *received;
    Arrange(records, list);
    rows.template Show<Row>(records);
    const auto own = std::ranges::find(records, OwnID(), &Record::id);
    rows.m_OwnPlace = own == records.end() ? 0 : int(own - records.begin()) + 1;
    if (rows.m_OwnPlace) m_Own = *own;
    ShowOwn();
  }

 protected:
  virtual void Arrange(std::vector<Record>& records, int list) {} // brings them into order, and drops some

  auto Taker(int list) {
    return [board = Ref<Leaderboard>(this), list](const std::vector<Record>* records) {
      if (board) board->LoadData(list, records);
    };
  }
  std::optional<Record> m_Own; // the player's entry, when he is on a list
};

// One without tabs.
template <class Row>
class SingleListBoard : public Leaderboard<Row> {
 public:
  using typename Leaderboard<Row>::Record;

 protected:
  virtual Record Unlisted() const = 0; // what he has when he isn't on the list
  void ShowOwn() override {
    const int place = this->OwnPlace();
    if (Row* own = this->m_SelfRank->template As<Row>())
      own->Setup(place ? std::to_string(place) : "...", place ? *this->m_Own : Unlisted());
  }
  static void Sort(std::vector<Record>& records, bool (*isAbove)(const Record&, const Record&)) {
    for (size_t i = 0; i < records.size(); ++i)
      for (size_t j = i + 1; j < records.size(); ++j)
        if (isAbove(records[j], records[i])) std::swap(records[i], records[j]);
  }
};
