#pragma once
#include <gtest/gtest.h>

#include "app/BingoService.h"
#include "foundation/LogTest.h"
#include "foundation/saving/FilesTest.h"
#include "main/BingoApplicationStandard.h"
#include "map/PopupPreGameplay.h"
#include "platform/drawing/CanvasTest.h"
#include "ui/ScreenManager.h"

namespace bingo {

// The whole game with its own server, for a player who has never played before.
class GameTest : public testing::Test {
  protected:
    // Up to the garden. The popup of the first room, which lies over it, is closed again.
    void Start() {
        Game.reset();
        Game = Open();
        Game->Main();
        PlayFor(1);
        if (auto* const popup = BingoService::Screen->GetScreen<PopupPreGameplay>())
            popup->OnBack();
        PlayFor(0.5);
    }
    std::unique_ptr<BingoApplicationStandard> Open() {
        return std::make_unique<BingoApplicationStandard>(
            Surroundings{ThisDevice, Time, Screen, Web, Outside});
    }
    void PlayFor(double seconds) {
        for (const double end = Time.FixedTime() + seconds; Time.FixedTime() < end; Game->Stage().Step())
            Web.Wait();
    }
    SceneObject& Find(const char* name) { return *Ref<SceneObject>(Game->Stage().Find(name)); }

    LogTest Logged;
    TestFolder Data;
    Device ThisDevice{.PersistentDataFolder = Data.Path()};
    Clock Time;
    CanvasTest Screen;
    WebClient Web;
    DesktopTest Outside;
    std::unique_ptr<BingoApplicationStandard> Game;
};

}  // namespace bingo
