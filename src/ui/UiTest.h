#pragma once
#include "app/AppTest.h"
#include "app/BingoLocalization.h"
#include "app/IAudioManager.h"
#include "app/assets/AssetPaths.h"
#include "app/scene/BingoSceneTools.h"
#include "platform/system/Desktop.h"
#include "ui/BingoPopup.h"
#include "ui/PopupSystem.h"

namespace bingo {

// A test with the popups as they ship, over an empty screen.
class UiTest : public AppTest {
  protected:
    UiTest() {
        Template::SetLibrary(
            [this](const std::string& name) { return Resources->Load<Template>("Templates/" + name); });
        SetLocale("en-US");
        BingoSceneTools::SetupSceneItem("Templates/Roots/Root_Popup");
        Pool->DoLoadInitDirect();
        Pool->DoLoadInit(
            FromCsv<BnSceneObjectPoolDto>(Resources->Load<TextAsset>("Data/BnSceneObjectPoolDto")->Bytes));
        while (Facade->IsLoading())
            Stage.Step();
    }
    ~UiTest() override {
        Stage.Close();  // while the services still exist
        Template::SetLibrary({});
    }

    void SetLocale(const std::string& locale) {
        Localization->SetLocale(locale, Resources->Load<TextAsset>("Loc/localization")->Bytes);
    }
    void PressBack() {
        Stage.Keys.Press(BackKey);
        Stage.Step();
        Stage.Keys.Release(BackKey);
        Stage.Step();
    }
    bool TapOn(const UIScreen& screen, std::string_view button) {
        SceneObject* const found = screen.Object().FindDescendant(button);
        EXPECT_TRUE(found) << "there is no " << button;
        return found && Tap(*found);
    }
    // Waits until a popup has opened or closed, and the game behind it is dimmed or bright.
    void Settle() { PlayFor(0.5); }

    Registered<BingoLocalization> Localization{BingoService::Localization, *Bus};
    Registered<AudioManagerPassthrough, IAudioManager> Audio{BingoService::Audio};
    Registered<HeadlessDesktop, Desktop> Outside{BingoService::Desktop};
    Registered<ScreenManager> Screens{BingoService::Screen};
};

}  // namespace bingo
