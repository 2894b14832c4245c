#include <gmock/gmock.h>

#include "main/GameTest.h"
#include "online/records/BnCommon.h"
#include "ui/BingoPopup.h"
#include "ui/Flycon.h"

namespace bingo {

class CurrencyBarTest : public GameTest {
  protected:
    static constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY, Treats = BnItemDefId::TREATS;

    CurrencyBarTest() {
        Start({.Items = {{Diamonds, 100}, {Treats, 5}}});
        Owner = &BingoPopup::ShowMessage("", "", "").Object();
        Bar = &BingoPopup::AddCurrencyBar(*Owner);
        PlayFor(0.5);
    }
    std::string Shown() const { return Bar->DiamondsLabel->Caption + " " + Bar->TreatsLabel->Caption; }

    SceneObject* Owner;
    Ref<BingoCurrencyBar> Bar;
};

TEST_F(CurrencyBarTest, CountsToTheInventoryUnlessCached) {
    Bar->AddQuantity(Diamonds, 7, true);
    EXPECT_EQ(Shown(), "100 5");
    Give({{Diamonds, 16'777'217}});  // more than a float can hold exactly
    PlayFor(0.2);
    EXPECT_THAT(Shown(), testing::Not(testing::AnyOf("100 5", "16,777,217 5")));
    PlayFor(0.4);
    EXPECT_EQ(Shown(), "16,777,217 5");

    Bar->SetIsUsingCached(true);
    Bar->SetQuantity(Diamonds, 20, true);
    Bar->AddQuantity(Treats, -2, true);
    Give({{Diamonds, 150}});
    PlayFor(1);
    EXPECT_EQ(Shown(), "20 3");
    Bar->SetIsUsingCached(false);
    EXPECT_EQ(Shown(), "20 3");
    PlayFor(0.6);
    EXPECT_EQ(Shown(), "150 5");
}

TEST_F(CurrencyBarTest, NextPopupGetsTheBarReset) {
    Bar->SetIsUsingCached(true);
    Bar->SetQuantity(Diamonds, 1, true);
    Bar->SetButtonInteraction(false, StoreGroup::Invalid);
    SceneObject& next = BingoPopup::ShowError("Warning_Unknown").Object();
    EXPECT_EQ(&BingoPopup::AddCurrencyBar(next, false, StoreGroup::Treats), Bar.Get());
    EXPECT_EQ(Shown(), "100 5");
    EXPECT_TRUE(Bar->diamondStoreButton->IsClickable);
    EXPECT_FALSE(Bar->treatsStoreButton->IsClickable);
    EXPECT_FALSE(Owner->FindBelow<BingoCurrencyBar>());
}

TEST_F(CurrencyBarTest, FliesOneIconPerItemUpToTheLimit) {
    const struct {
        int Diamonds, Treats;
        std::size_t Icons;
    } cases[] = {{3, 1, 4}, {50, 0, 5}, {0, -1, 0}};
    constexpr Vector2 From{-300, -200}, To{100, 50};
    for (const auto [diamonds, treats, icons] : cases) {
        BingoFlowFlyconReward flight{Bar->PanelVfx,
                                     Bar,
                                     {.maxCount = 5},
                                     {{Diamonds, diamonds, From, To}, {Treats, treats, From, To}}};
        bool hasEnded = false;
        BingoService::Async->Enqueue([&] { return flight.Do(); }, [&] { hasEnded = true; });
        std::size_t mostIcons = 0;
        std::set<std::string> pictures;
        Vector2 last = To;
        ASSERT_TRUE(PlayUntil([&] {
            mostIcons = std::max(mostIcons, Bar->PanelVfx->Children().size());
            for (const auto& icon : Bar->PanelVfx->Children()) {
                pictures.insert(icon->Find<Sprite>()->Image);
                last = icon->WorldPosition();
            }
            return hasEnded;
        }));
        EXPECT_EQ(mostIcons, icons);
        EXPECT_EQ(pictures.size(), (diamonds > 0) + (treats > 0));
        EXPECT_NEAR(last.X, To.X, 20) << "where it is counted";
        EXPECT_EQ(Bar->PanelVfx->Children().size(), 0);
        EXPECT_EQ(Bar->diamondStoreIcon->Children().size(), diamonds > 0) << "one effect for each currency";
        EXPECT_EQ(Bar->treatsStoreIcon->Children().size(), treats > 0);
        PlayFor(1);
    }
    EXPECT_THAT(Logged.Texts, testing::IsEmpty());
}

}  // namespace bingo
