#pragma once
#include <gtest/gtest.h>

#include "platform/Scene.h"

namespace bingo {

// A scene that notes what goes wrong in it.
class SceneTest : public testing::Test {
  protected:
    SceneTest() { Stage.OnError.Add({this, &SceneTest::NoteError}); }
    void NoteError(const std::exception& error) { Errors.push_back(error.what()); }

    std::vector<std::string> Errors;
    Scene Stage;
};

}  // namespace bingo
