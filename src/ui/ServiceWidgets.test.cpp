#include "ui/ServiceWidgets.h"

#include "app/AppTest.h"
#include "app/AudioManager.h"
#include "app/BingoLocalization.h"
#include "app/scene/BingoScene.h"
#include "app/settings/BingoPreferences.h"
#include "app/settings/ServiceConfig.h"
#include "online/clients/BingoClient.h"
#include "platform/system/CredentialStore.h"
#include "player/BingoInventory.h"
#include "player/ClientManager.h"
#include "player/InventoryToolsTest.h"
#include "player/User.h"

namespace bingo {

class ServiceWidgetsTest : public AppTest {
  protected:
    Registered<BingoLocalization> Localization{BingoService::Localization, *Bus};
    Registered<ServiceConfig> Settings{BingoService::Config, "key,client\nevents,on\nversion.Name,1.4\n", ""};
};

TEST_F(ServiceWidgetsTest, TextsFollowTheLanguage) {
    const char* const table = "id,en-US,fr-CA\nBtn_Go,Go,Allons-y\n";
    Localization->SetLocale("en-US", table);
    const Label& label = *Build(R"(<Label With="ZLocalize" Key="Btn_Go"/>)").Find<Label>();
    const Button& button = *Build(R"(<Button With="ZLocalize" Key="Btn_Go"/>)").Find<Button>();
    const TextInput& input = *Build(R"(<TextInput With="ZLocalize" Key="Btn_Go"/>)").Find<TextInput>();
    EXPECT_EQ(label.Caption, "Go");
    Localization->SetLocale("fr-CA", table);
    EXPECT_EQ(label.Caption, "Allons-y");
    EXPECT_EQ(button.Caption, "Allons-y");
    EXPECT_EQ(input.Hint + input.GetValue(), "Allons-y");

    label.Object().SetActive(false);
    Localization->SetLocale("en-US", table);
    label.Object().SetActive(true);
    EXPECT_EQ(label.Caption, "Go");
    EXPECT_EQ(Build(R"(<Label With="ZLocalize" Caption="7"/>)").Find<Label>()->Caption, "7");
}

TEST_F(ServiceWidgetsTest, ShowsObjectsByItemQuantityAndLevel) {
    const StaticData data;
    TestItems items(data);
    Registered<BingoInventory, IBingoInventory> inventory{BingoService::Inventory, *items.Tools, *Bus};
    items.Client.CacheItemTxData({});
    const SceneObject& badge = Build(
        R"(<Object With="UiItemTxEnable" ItemDefId="7" QuantityMin="1" QuantityMax="3" LevelMax="1"/>)");
    EXPECT_FALSE(badge.IsActive());
    for (const auto& [owned, level, isShown] :
         {std::tuple(1, 0, true), {4, 0, false}, {3, 1, true}, {3, 2, false}}) {
        items.Client.UpdateUserItemInstanceCache({{.itemDef_id = 7, .quantity = owned, .level = level}});
        Bus->Send(OnInventoryUpdated());
        EXPECT_EQ(badge.IsActive(), isShown) << owned << ' ' << level;
    }
}

TEST_F(ServiceWidgetsTest, ShowsObjectsByProgress) {
    RequestFactory factory(*Calls, Time, "");
    const BingoClient clients(factory, Time);
    LumoSocial social;
    BingoPreferences preferences;
    CredentialStore credentials;
    const ClientManager accounts(social, clients, preferences, credentials);
    Registered<User> user{BingoService::User, accounts};
    const SceneObject& badge = Build(R"(<Object With="UiUserLevelEnable" LevelMin="5" LevelMax="10"/>)");
    for (const auto& [level, isShown] : {std::pair(4, false), {5, true}, {11, false}, {10, true}}) {
        user->SetBnUser(std::make_shared<BnUserDto>(BnUserDto{.level = level}));
        Bus->Send(OnInventoryUpdated());
        EXPECT_EQ(badge.IsActive(), isShown) << level;
    }
}

TEST_F(ServiceWidgetsTest, ShowsObjectsByConfiguration) {
    Settings->Init();
    const auto isShown = [&](const char* attributes) {
        return Build("<Object With=\"UiConfigToggle\" " + std::string(attributes) + "/>").IsActive();
    };
    EXPECT_TRUE(isShown(R"(Key="events" ValueEnabled="on")"));
    EXPECT_FALSE(isShown(R"(Key="events" ValueEnabled="off")"));
    EXPECT_TRUE(isShown(R"(Key="absent" ValueEnabled="on" DefaultValue="on")"));
    EXPECT_FALSE(isShown(R"(Key="absent" ValueEnabled="on")"));
    EXPECT_EQ(Build(R"(<Label With="UiVersionLabel"/>)").Find<Label>()->Caption, "1.4-0");
}

TEST_F(ServiceWidgetsTest, BarFollowsItsProvider) {
    SceneObject& object = Build(R"(<ProgressBar With="UiLoadingProgressBar"/>)");
    {
        ManualProgressProvider provider;
        object.Find<UiLoadingProgressBar>()->ProgressProvider = &provider;
        provider.ProgressCurrent = 0.75;
        Stage.Step();
    }
    Stage.Step();
    EXPECT_EQ(object.Find<ProgressBar>()->GetValue(), 0.75f);
}

TEST_F(ServiceWidgetsTest, SoundToggleFollowsThePreferences) {
    Registered<BingoPreferences> preferences{BingoService::Preferences};
    Registered<AudioManagerPassthrough, IAudioManager> audio{BingoService::Audio};
    BingoAudioPreferences::SetVolume("Music", 0);
    SceneObject& object = Build(R"(<Toggle Size="50" With="SoundOptions" Category="Music" Value="true"/>)");
    EXPECT_FALSE(object.Find<Toggle>()->GetValue());
    Tap(object);
    EXPECT_EQ(BingoAudioPreferences::GetVolume("Music"), 1);
    EXPECT_EQ(BingoAudioPreferences::GetVolume("Sfx"), 1);
}

TEST_F(ServiceWidgetsTest, EnlargesTheUiOnPhones) {
    // Screen width in inches, and the resulting height of the root.
    for (const auto& [inches, height] : {std::pair(4, 640), {9, 900}}) {
        Device device;
        device.ScreenWidth = inches * 100;
        device.ScreenHeight = 100;
        device.ScreenDpi = 100;
        Registered<BingoScene> scene{BingoService::Scene, device};
        SceneObject& root = Build(R"(<UiRoot With="OverrideUIRootSize"/>)");
        Stage.Step();
        EXPECT_EQ(root.Find<UiRoot>()->Size().Y, float(height));
    }
}

}  // namespace bingo
