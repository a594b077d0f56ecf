#pragma once

#include <gtest/gtest.h>

#include "OnlineSide.h"

// A test with a server of its own, whose log is shown when it fails.
class ServedTest : public testing::Test {
 protected:
  void TearDown() override {
    if (HasFailure()) std::printf("The log of the servers and the other games:\n%s", side.Log().c_str());
  }

  OnlineSide side;
  std::string here = side.StartServer();
};
