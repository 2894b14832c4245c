#pragma once
#include <gtest/gtest.h>

#include "foundation/LogTest.h"
#include "platform/drawing/CanvasTest.h"
#include "platform/scene/Template.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// A scene without a window, which records what is drawn and logged.
class SceneTest : public testing::Test {
  protected:
    SceneTest() { Stage.Screen = &Screen; }

    SceneObject& Build(std::string_view xml) { return Template("Test.xml", xml).Instantiate(Stage.Root); }
    void PlayFor(double seconds) {
        for (const double end = Time.FixedTime() + seconds - Clock::StepSeconds / 2; Time.FixedTime() < end;)
            Stage.Step();
    }
    std::string DrawAll() {
        Screen.Log.clear();
        Draw(Stage);
        return Screen.Log;
    }

    LogTest Logged;
    Clock Time;
    CanvasTest Screen;
    Scene Stage{Time};
};

}  // namespace bingo
