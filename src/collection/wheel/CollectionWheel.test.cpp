#include <gmock/gmock.h>

#include "analytics/BingoAnalyticsManager.h"
#include "collection/CharacterProgress.h"
#include "collection/CollectionDisplayController.h"
#include "collection/rescue/CharacterPopups.h"
#include "collection/rescue/PopupCollectionItem.h"
#include "collection/wheel/BingoGachaManager.h"
#include "collection/wheel/CollectionWheelRewards.h"
#include "collection/wheel/CollectionWheelSpinner.h"
#include "collection/wheel/PopupCharacterWheel.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "player/BasicInventory.h"
#include "server/Services.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoCurrencyBar.h"
#include "ui/BingoPopup.h"
#include "ui/PopupSystem.h"

namespace bingo {
namespace {

constexpr std::int64_t Spins = 8, Diamonds = 13, Treats = 18;
// After room 5 the badger is found, with both items, and the mouse is lost.
constexpr std::int64_t Badger = 3001, Mouse = 3002, Squirrel = 3006;
constexpr std::int64_t Lamp = 4003, Cake = 4004, Thimble = 4005, Basket = 4014;
constexpr auto Path = "/bnGachaReward";

class WheelTest : public GameTest {
  protected:
    void OpenWheel(std::int64_t characterId, const Quantities& items = {{Spins, 0}, {Diamonds, 200}}) {
        Start({.Progress = 5, .Items = items});
        SetLastViewedCharacterId(characterId);
        BtnOpenCharacterWheel().Open();
        ASSERT_TRUE(WaitFor<PopupCharacterWheel>());
    }
    CollectionWheelController& Wheel() {
        return *BingoService::Screen->GetScreen<PopupCharacterWheel>()->Wheel;
    }
    BingoCurrencyBar& Bar() { return *Wheel().Object().Parent()->FindBelow<BingoCurrencyBar>(); }
    std::string Price() {
        return Wheel().SpinButton->CostIcon->Image + " " + Wheel().SpinButton->CostLabel->Caption;
    }
    std::string Section(int index) {  // what it shows
        const RewardItem& cell = *Wheel().WheelRewards->RewardItems.at(index);
        return cell.ImageIcon->IsEnabled() ? cell.ImageIcon->Image + " " + cell.QuantityLabel->Caption
                                           : cell.CharacterAvatar->Parts->ImageParts.front()->Image;
    }
    static bool IsBlocked() { return BingoService::Popup->InteractionBlocker->IsBlocking(); }

    void LetServerDraw(int section) {
        int seed = 1;
        while (SystemRandom(seed).Range(16) != section)
            ++seed;
        Server().Chance = SystemRandom(seed);
    }
    Result SpinTo(int section) {
        LetServerDraw(section);
        if (Result tapped = TapOn("SpinButton/ButtonLabel"); !tapped)  // not while it shows a spinner
            return tapped;
        return PlayUntil([] { return !IsBlocked(); });
    }
};

TEST(SpinPrices, PrefersAFreeSpinThenTheLostCharacterPrice) {
    const auto cost = [](std::int64_t tx, std::int64_t item, int price) {
        return ItemTxParamDto{.itemTx_id = tx, .in_ItemDef_id = item, .outChangeQuantity = -price};
    };
    const SpinPrices prices{cost(23, Spins, 1), cost(21, Diamonds, 8), cost(22, Diamonds, 10)};
    using enum CharacterState;
    const struct {
        CharacterState State;
        int OwnSpins, OwnDiamonds;
        std::optional<ItemTxParamDto> Unpaid;
        std::int64_t Expected;
    } cases[] = {{Lost, 1, 99, {}, 23},
                 {Lost, 0, 8, {}, 21},
                 {Lost, 0, 7, {}, 22},
                 {Found, 0, 99, {}, 22},
                 {Rescued, 0, 0, {}, 22},
                 {Lost, 2, 0, prices.Primary, 23},
                 {Lost, 1, 8, prices.Primary, 21},
                 {Lost, 0, 15, prices.Locked, 22}};
    for (const auto& each : cases) {
        BasicInventory inventory;
        inventory.SetQuantity(Spins, each.OwnSpins);
        inventory.SetQuantity(Diamonds, each.OwnDiamonds);
        EXPECT_EQ(prices.Choose(each.State, inventory, each.Unpaid)->itemTx_id, each.Expected)
            << &each - cases;
    }
}

TEST_F(WheelTest, PaysTheSectionUnderThePointer) {
    OpenWheel(Squirrel, {{Squirrel, 1}, {Spins, 0}, {Diamonds, 900}});
    CollectionWheelSpinner& spinner = *Wheel().WheelSpinner;
    for (int spin = 0; spin < 32; ++spin) {
        const int section = spin * 7 % 16;
        SCOPED_TRACE(section);
        Give({{Spins, 0}, {Basket, 0}});  // so that each spin costs diamonds, and no rescue interrupts
        spinner.spinnerTransform->Rotation = float(spin) * 97.3f - 700;
        const RewardItem& cell = *Wheel().WheelRewards->RewardItems[section];
        const std::int64_t diamonds = Owned(Diamonds) - 10, treats = Owned(Treats);
        const std::int64_t before = cell.ItemDefId == Diamonds ? diamonds : Stored(cell.ItemDefId);
        const double delay = spin < 16 ? 0 : 0.11 * (spin - 15);
        LetServerDraw(section);
        Network.Delay(Path, delay);
        SkipTime(std::chrono::minutes(1));  // so that the tap also reloads the inventory

        ASSERT_TRUE(TapOn("SpinButton"));
        const double answered = Time.FixedTime() + delay;
        ASSERT_TRUE(PlayUntil([&] { return !spinner.IsSpinning(); }));
        EXPECT_THAT(Time.FixedTime() - answered, testing::AllOf(testing::Gt(3), testing::Lt(5)));
        EXPECT_EQ(Bar().DiamondsLabel->Caption, std::to_string(diamonds)) << "gives nothing away";
        EXPECT_EQ(Bar().TreatsLabel->Caption, std::to_string(treats));

        PlayFor(0.2);
        EXPECT_NEAR(std::remainder(cell.Object().WorldRotation(), 360), 0, 0.2);
        EXPECT_NEAR(std::remainder(Wheel().WheelRewards->Highlight->WorldRotation(), 360), 0, 0.2);
        EXPECT_TRUE(Wheel().WheelRewards->Highlight->IsActive());
        EXPECT_EQ(std::to_string(Stored(cell.ItemDefId) - before), cell.QuantityLabel->Caption);
        if (const auto* const tile = Wheel().WheelInfo->CollectionItemsGrid->FindTile(cell.ItemDefId))
            EXPECT_EQ(tile->Quantity->Caption, std::to_string(Stored(cell.ItemDefId)));

        ASSERT_TRUE(PlayUntil([] { return !IsBlocked(); }));
        EXPECT_EQ(cell.ImageIcon->Object().Parent()->Scale, Vector2(1, 1)) << "no longer enlarged";
        EXPECT_EQ(Bar().DiamondsLabel->Caption, std::to_string(Stored(Diamonds)));
        EXPECT_EQ(Bar().TreatsLabel->Caption, std::to_string(Stored(Treats)));
        if (cell.IsCollectionItem)
            Top<Popup>()->Close();
        ASSERT_TRUE(WaitFor<PopupCharacterWheel>());
    }
}

TEST_F(WheelTest, FoundCharacterPutsItsItemsOnTheWheel) {
    OpenWheel(Mouse, {{Spins, 1}, {Diamonds, 200}, {Thimble, 1}});
    EXPECT_EQ(Price(), "spin 1");
    EXPECT_EQ(Section(8), "mouse-sad");
    EXPECT_EQ(Section(4), "spin 1");
    LetServerDraw(8);
    ASSERT_TRUE(TapOn("SpinButton"));
    EXPECT_EQ(Price(), "diamond 8") << "of the next one";
    ASSERT_TRUE(PlayUntil(
        [&] { return Top<PopupCharacterFound>() || Wheel().SpinButton->ButtonLabel->Object().IsActive(); }));
    EXPECT_TRUE(Top<PopupCharacterFound>()) << "the button looked ready before";
    ASSERT_TRUE(WaitFor<PopupCharacterFound>());
    ASSERT_TRUE(TapOn("ButtonContinue"));
    EXPECT_EQ(Wheel().WheelLayoutIndexCurrent(), 200);
    EXPECT_EQ(Price(), "diamond 10");

    ASSERT_TRUE(SpinTo(8));
    ASSERT_TRUE(WaitFor<PopupCollectionGift>()) << "for the second thimble cup";
    EXPECT_EQ(Top<PopupCollectionGift>()->collectionItemDisplay->ItemDefId, Thimble);
    EXPECT_EQ(Section(8), "item-thimble 1");
    ASSERT_TRUE(TapOn("ButtonContinue"));
    ASSERT_TRUE(SpinTo(0));
    ASSERT_TRUE(WaitFor<PopupCollectionItem>());
    EXPECT_FALSE(FindShownPlace(Game->Stage(), "buttonBuyItem") ||
                 FindShownPlace(Game->Stage(), "buttonNextItem"));
    ASSERT_TRUE(TapOn("ButtonClose"));
    PlayFor(3);
    EXPECT_TRUE(Top<PopupCharacterWheel>()) << "an item brings no offer";
    ASSERT_TRUE(SpinTo(1));
    EXPECT_TRUE(WaitFor<PopupCharacterRescue>());
}

TEST_F(WheelTest, LeadsToTheWheelOfAnotherCharacter) {
    OpenWheel(Mouse, {{BnItemDefId::AccessWheel, 1}, {Spins, 0}});
    EXPECT_TRUE(Shows("Spin to find Crumb"));
    ASSERT_TRUE(TapOn("ButtonSwitchCharacter") && TapOn("Character3001/Avatar") && TapOn("ButtonSpin") &&
                WaitFor<PopupCharacterWheel>());
    EXPECT_TRUE(Shows("Bramble's things") && !Shows("Crumb"));
    EXPECT_TRUE(FindShownPlace(Game->Stage(), "PanelCharacterFull/Character_3001_Happy"));
    EXPECT_EQ(Price(), "diamond 10");
}

TEST_F(WheelTest, SpinsAgainAfterAFailure) {
    OpenWheel(Mouse);
    const auto alter = [this](std::function<void(BnGachaRewardResponse&)> change) {
        return [this, change] { Network.Alter<BnGachaRewardRequest>(change); };
    };
    const std::function<void()> mishaps[] = {
        [&] { Network.Refuse(Path); },
        [&] { Network.LoseRequest(Path); },
        [&] { Network.LoseResponse(Path); },
        [&] { Network.Delay(Path, 100); },
        [&] { Network.Alter(Path, [](std::string& body) { body = "<html>"; }); },
        alter([](auto& response) { response.Result = "SUCCESS"; }),
        alter([](auto& response) { response.TargetSection = 16; }),
        alter([](auto& response) { response.TargetSection = -1; }),
        alter([](auto& response) { response.WheelLayoutIndex = 200; }),
        alter([](auto& response) { response.GachaItem = nullptr; }),
        alter([](auto& response) { response.TxOutputReward = nullptr; }),
        alter([](auto& response) { response.TxOutputReward->txInstanceOutputs[0].itemsChanged.clear(); })};
    for (const auto& mishap : mishaps) {
        SCOPED_TRACE(&mishap - mishaps);
        mishap();
        ASSERT_TRUE(SpinTo(3));
        ASSERT_TRUE(WaitFor<PopupError>());
        Top<PopupError>()->OnBack();
        PlayFor(1);
        EXPECT_EQ(Bar().DiamondsLabel->Caption, std::to_string(Stored(Diamonds)));
    }

    Network.LoseResponse(Path);  // the lost response had the mouse as its prize
    ASSERT_TRUE(SpinTo(0));
    ASSERT_TRUE(WaitFor<PopupError>());
    Top<PopupError>()->OnBack();
    const std::int64_t diamonds = Stored(Diamonds);
    ASSERT_TRUE(SpinTo(7));
    EXPECT_EQ(Owned(Diamonds), diamonds - 10 + 50);
}

TEST_F(WheelTest, ReportsOnlySuccessfulSpinsToAnalytics) {
    struct : PassthroughAnalyticsProvider {
        void TrackEvent(const std::string& name, double, const std::string&,
                        const AnalyticsParameters& parameters) override {
            for (const auto& [key, value] : parameters)
                if (name == "currency" && key == "currency_hard_change")
                    Events.push_back(fmt::format("diamonds {}", std::get<std::int64_t>(value)));
                else if (key == "is_free")
                    Events.push_back(std::get<bool>(value) ? "free spin" : "paid spin");
        }
        std::vector<std::string> Events;
    } sink;
    OpenWheel(Mouse);
    BingoService::Analytics->AddProvider(sink);
    Network.Refuse(Path);
    ASSERT_TRUE(SpinTo(7) && WaitFor<PopupError>());
    Top<PopupError>()->OnBack();
    Give({{Spins, 1}});
    ASSERT_TRUE(SpinTo(7) && SpinTo(7));
    EXPECT_THAT(sink.Events,
                testing::ElementsAre("free spin", "diamonds 40", "diamonds -8", "paid spin", "diamonds 40"));
    Kill();  // before the sink is destroyed
}

TEST_F(WheelTest, NeverChargesDiamondsForAUsedFreeSpin) {
    OpenWheel(Mouse, {{Spins, 1}, {Diamonds, 200}});
    Server().Items.SetQuantity(UserId(), Spins, 0);
    ASSERT_TRUE(SpinTo(3));
    EXPECT_EQ(Price(), "diamond 8");
    EXPECT_TRUE(Top<PopupCharacterWheel>()) << "and no error lies over it";

    Give({{Spins, 1}});
    Touches& touch = Game->Stage().Touch;
    for (const Quantities& change : {Quantities{{Spins, 0}}, Quantities{{Mouse, 1}}}) {
        touch.Press(FindTapPlace(Game->Stage(), "SpinButton").value());
        Give(change);
        touch.Release();
        PlayFor(1);
        EXPECT_EQ(Stored(Diamonds), 200) << "the price changed while the finger was down: " << Price();
    }
}

TEST_F(WheelTest, UpdatesThePriceWhileOpening) {
    Start({.Progress = 5, .Items = {{Spins, 1}, {Diamonds, 200}}});
    SetLastViewedCharacterId(Mouse);
    BtnOpenCharacterWheel().Open();
    PlayFor(0.1);
    ASSERT_TRUE(IsBlocked());
    Give({{Spins, 0}});
    ASSERT_TRUE(WaitFor<PopupCharacterWheel>());
    EXPECT_EQ(Price(), "diamond 8");
}

TEST_F(WheelTest, FastTapsSpinOnceAndAKillKeepsThePrize) {
    OpenWheel(Mouse);
    Network.Delay(Path, 20);
    LetServerDraw(7);
    for (int i = 0; i < 5; ++i, Step()) {
        Wheel().SpinButton->OnClick();
        Wheel().SpinButton->OnClick();
    }
    PressBack();
    PlayFor(10);
    EXPECT_TRUE(Top<PopupCharacterWheel>() && Wheel().WheelSpinner->IsSpinning());
    EXPECT_EQ(Network.Count(Path), 1);
    Restart();
    EXPECT_EQ(Owned(Diamonds), 200 - 8 + 40);
}

TEST_F(WheelTest, PopupDuringASpinCanBeAnswered) {
    OpenWheel(Mouse);
    LetServerDraw(7);
    ASSERT_TRUE(TapOn("SpinButton"));
    PlayFor(1);
    BingoPopup::ShowError("Warning_Unknown");
    ASSERT_TRUE(PlayUntil([] { return !IsBlocked(); }, 2));
    Top<PopupError>()->OnBack();
    ASSERT_TRUE(SpinTo(7));
    EXPECT_EQ(Owned(Diamonds), 200 + 2 * (40 - 8));
}

TEST_F(WheelTest, TooFewDiamondsOpenTheStore) {
    OpenWheel(Mouse, {{Spins, 0}, {Diamonds, 7}});
    ASSERT_TRUE(TapOn("SpinButton"));
    ASSERT_TRUE(WaitFor<PopupStore>());
    EXPECT_EQ(Network.Count(Path), 0);
    Give({{Diamonds, 8}});
    while (!Top<PopupCharacterWheel>())
        BingoService::Screen->PopScreen();
    ASSERT_TRUE(SpinTo(3));
    EXPECT_EQ(Owned(Diamonds), 4);
}

TEST_F(WheelTest, OffersNoSpinWithoutALayoutOrPrice) {
    OpenWheel(Badger);
    const auto offersSpin = [&] {
        Top<PopupCharacterWheel>()->Show(Badger);
        return Wheel().SpinButton->Object().IsActive();
    };
    const List<BnGachaItemDto> all = Server().Content->StaticData->bnGachaItem;
    for (const std::ptrdiff_t rowCount : {16, 31}) {  // no layout 200, and a short one
        BingoService::BnGachaManager->Init(std::vector(all.begin(), all.begin() + rowCount));
        EXPECT_FALSE(offersSpin());
    }
    BingoService::BnGachaManager->Init(all);
    EXPECT_TRUE(offersSpin());
    Settings.Config[SpinPrices::TX_ITEM_SECONDARY] = "7000";
    EXPECT_FALSE(offersSpin());
}

TEST_F(WheelTest, FreeSpinOpensTheWheelAfterAMatch) {
    Start({.Progress = 5, .Items = {{Spins, 1}, {Cake, 1}, {Lamp, 0}}});
    ASSERT_TRUE(PlayMatch(6, 1));
    const auto backOutUntil = [&](auto isThere) {
        return PlayUntil([&] {
            if (Top<Popup>() && !isThere() && !IsBlocked())
                Top<Popup>()->OnBack();
            return isThere();
        });
    };
    ASSERT_TRUE(backOutUntil([] { return Top<PopupCollectionGift>() != nullptr; }));
    ASSERT_TRUE(backOutUntil([] { return Top<CollectionDisplayController>() != nullptr; }));
    LetServerDraw(3);
    ASSERT_TRUE(TapOn("SpinButton"));
    ASSERT_TRUE(PlayUntil([] { return !IsBlocked(); }));
    EXPECT_EQ(ToJson(Network.LastRequest<BnGachaRewardRequest>()),
              ToJson(BnGachaRewardRequest{Mouse, 23, 200}));
}

}  // namespace
}  // namespace bingo
