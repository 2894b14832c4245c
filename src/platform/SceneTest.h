#pragma once
#include <gtest/gtest.h>

#include "foundation/LogTest.h"
#include "platform/Scene.h"

namespace bingo {

// A scene that notes what goes wrong in it.
class SceneTest : public testing::Test {
  protected:
    LogTest Logged;
    Clock Time;
    Scene Stage{Time};
};

}  // namespace bingo
