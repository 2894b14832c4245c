// The visits of the first leg. Code opens some screens directly, such as those to which no button leads.
#include "analytics/tools/PopupFileBrowser.h"
#include "collection/rescue/CharacterPopups.h"
#include "collection/rescue/CollectionFlows.h"
#include "collection/rescue/PopupCollectionItem.h"
#include "collection/wheel/PopupCharacterWheel.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "gameevent/EventSceneTools.h"
#include "gameevent/popup/EventInvitations.h"
#include "gameevent/popup/EventNotices.h"
#include "gameevent/popup/PopupGameEventPostGameplay.h"
#include "gameevent/popup/PopupGameEventPreGameplay.h"
#include "gifting/screen/GiftMailboxScreen.h"
#include "main/GiftScreenTrial.h"
#include "main/LocalGameTest.h"
#include "map/PopupPostGameplay.h"
#include "map/PopupPreGameplay.h"
#include "match/BingoGame.h"
#include "match/popup/GameplayPopups.h"
#include "online/records/BnBankedReward.h"
#include "player/User.h"
#include "rewards/bank/PopupBankedReward.h"
#include "rewards/bingos/PopupBonusBingo.h"
#include "rewards/challenge/PopupDailyChallenges.h"
#include "rewards/streak/StreakPrompts.h"
#include "social/SharePopups.h"
#include "social/account/EmailPopups.h"
#include "social/account/PopupAccountLinkFacebook.h"
#include "social/account/RedeemPopups.h"
#include "social/invite/FriendPickers.h"
#include "social/invite/SocialPrompts.h"
#include "store/offers/OfferPopups.h"
#include "store/offers/PopupInsufficientFunds.h"
#include "store/offers/PurchaseOfferManager.h"
#include "store/screen/PopupStoreInterstitial.h"
#include "store/screen/PurchaseResultPopups.h"
#include "tools/tour/Tour.h"
#include "tutorial/tips/PopupGameplayTip.h"
#include "ui/Navigation.h"

namespace bingo {
namespace {

using BingoPopup::Show;

constexpr std::int64_t Badger = 3001, Mouse = 3002, PaperKite = 4001;

// Stops at the popup that was just opened, then closes it.
void Glance(Visitor& visitor, const std::string& name) {
    visitor.StopAt(name);
    BingoService::Screen->PopScreen();
    visitor.Wait(0.5);
}

// Stops while no ball is moving.
void PlayAWhile(Visitor& visitor, const std::string& name) {
    visitor.WaitForFirstBall();
    visitor.Play("play\nwait 30");
    BingoService::Game->HopperPaused = true;
    visitor.StopAt(name, 2);
    BingoService::Game->HopperPaused = false;
}

template <class Offer>
void GlanceAtOffer(Visitor& visitor, const std::string& name, const char* type) {
    PurchaseOfferManager& offers = *BingoService::OfferManager;
    offers.HasValidOffer(type);  // starts its countdown
    Show<Offer>([&](Offer& popup) { popup.Setup(type, offers.GetOffer(type)->Catalog); });
    Glance(visitor, name);
}

}  // namespace

void Connect(Visitor& visitor) {
    if (IsLinkedWithNetwork())
        return;
    visitor.Tap("ButtonOptions ButtonFacebookLink");
    visitor.StopAt("account-connect");
    visitor.Tap("Popup_AccountLinkFacebook/ButtonConnect StandInDialog/Otter InputDisplayName");
    visitor.Play("type Otto");
    visitor.StopAt("account-name");
    visitor.Tap("ButtonName");
    visitor.BackToMap();
}

void VisitOptions(Visitor& visitor) {
    visitor.Tap("ButtonOptions");
    Glance(visitor, "options");
    for (const std::string row : {"Language", "Credits", "Version", "Code"}) {
        visitor.Tap("ButtonOptions Button" + row);
        visitor.StopAt("options-" + ToLower(row));
        visitor.BackToMap();
    }

    Show<PopupAccountSaveProgress>();
    Glance(visitor, "account-save");
    Show<PopupAccountCreate>();
    Glance(visitor, "account-create");
    const auto paid = FromJson<ItemTxResponse::TxOutputDto>(
        R"({"txInstanceOutputs": [{"itemDeltas": [{"itemDef_id": 13, "quantityDelta": 20}]}]})");
    BingoPopup::ShowRedeemSuccess(&paid);
    Glance(visitor, "code-redeemed");
}

void VisitStore(Visitor& visitor) {
    visitor.Tap("diamondStoreButton");
    visitor.StopAt("store-diamonds");
    visitor.Play("drag 300,-60 -400,-60\ndrag 300,-60 -400,-60\ndrag 300,-60 -400,-60");
    visitor.StopAt("store-diamonds-end");
    visitor.Tap("ButtonTreats");
    visitor.StopAt("store-treats");
    visitor.BackToMap();

    Show<PopupStoreInterstitial>(&PopupStoreInterstitial::Setup);
    Glance(visitor, "sale-notice");
    BingoService::Navigation->ShowReward(BnItemDefId::SOFT_CURRENCY, 500, "");
    Glance(visitor, "purchase-success");
    Show<PopupPurchaseFailure>([](PopupPurchaseFailure& popup) { popup.Setup({}, true); });
    Glance(visitor, "purchase-failure");
}

void VisitOffers(Visitor& visitor) {
    GlanceAtOffer<PopupOfferStarter>(visitor, "offer-starter", PurchaseOfferType::PostLoadStarter);
    GlanceAtOffer<PopupOfferItem>(visitor, "offer-item", PurchaseOfferType::PostProgression);
    GlanceAtOffer<PopupOfferMultiple>(visitor, "offer-multiple", PurchaseOfferType::PostLoadSale);
    GlanceAtOffer<PopupOfferLowFunds>(visitor, "offer-low-funds", PurchaseOfferType::PostGameLowHard);
    Show<PopupInsufficientFunds>([](PopupInsufficientFunds& popup) { popup.SetupFromQuantity(2000); });
    Glance(visitor, "insufficient-funds");
}

void VisitCollection(Visitor& visitor) {
    if (CanRescue(Badger)) {
        BingoPopup::ShowCharacterRescue(Badger);
        visitor.Tap("ButtonRescue");
        visitor.StopAt("rescued", 3);
        visitor.BackToMap();
    }
    visitor.Tap("ButtonCollection");
    visitor.StopAt("collection");
    visitor.Tap("Character3002");
    visitor.StopAt("collection-progress");
    visitor.Tap("CollectionItem");
    Glance(visitor, "collection-item");
    visitor.BackToMap();
    visitor.Tap("ButtonCollection Character3000");
    if (visitor.Wait(1); visitor.CanTap("ButtonInfo"))
        visitor.Tap("ButtonInfo");
    visitor.StopAt("collection-info");
    visitor.BackToMap();
    visitor.Tap("ButtonWheel");
    visitor.StopAt("wheel");
    visitor.BackToMap();
    visitor.Tap("ButtonPowerPlays");
    visitor.StopAt("power-plays");
    visitor.Tap("Avatar");
    visitor.StopAt("power-plays-progress");
    visitor.BackToMap();

    Show<PopupCharacterWheel>([](PopupCharacterWheel& popup) { popup.Show(Mouse); });
    Glance(visitor, "wheel-popup");
    Show<PopupCollectionGift>([](PopupCollectionGift& popup) { popup.Setup(PaperKite); });
    Glance(visitor, "collection-gift");
    BingoPopup::ShowCharacterFound(Mouse);
    Glance(visitor, "found");
    BingoPopup::ShowCharacterRescue(Mouse);
    Glance(visitor, "rescue");
    BingoPopup::ShowCharacterRescueDetail(Badger);
    Glance(visitor, "rescue-detail");
}

void VisitFriends(Visitor& visitor) {
    visitor.Tap("ButtonMailbox");
    visitor.StopAt("mailbox", 3);
    visitor.BackToMap();
    BingoPopup::ShowSocialSendInvite();
    visitor.StopAt("friend-invite", 3);
    visitor.BackToMap();
    BingoService::Navigation->AskForItem(PaperKite);
    visitor.WaitFor<PopupSocialFriendSelect>();
    visitor.StopAt("friend-picker");
    visitor.BackToMap();
    visitor.Tap("ButtonNews");
    visitor.StopAt("news");
    visitor.Play("drag 200,0 -300,0");
    visitor.StopAt("news-second");
    visitor.BackToMap();

    BingoService::Async->Enqueue(OpenGiftScreenOnMap);
    visitor.WaitFor<GiftMailboxScreen>();
    Glance(visitor, "gift-screen");
    Show<PopupSocialLike>();
    Glance(visitor, "like");
    PopupFacebookPost::Create();
    Glance(visitor, "post");
}

void VisitRewards(Visitor& visitor) {
    visitor.Tap("ButtonChallenge");
    visitor.StopAtCovered("challenge");
    visitor.Tap("ButtonChallenge");
    Show<PopupDailyChallenges>();
    Glance(visitor, "challenge-popup");
    Show<PopupBankedReward>([](PopupBankedReward& popup) {
        popup.SetupAddReward({.ItemsAdded = {{.ItemDefId = BnItemDefId::SOFT_CURRENCY, .Quantity = 10}}});
    });
    visitor.StopAt("bank", 3);
    visitor.BackToMap();
    Show<PopupDailyRewardsBonus>([](PopupDailyRewardsBonus& popup) {
        popup.Setup({}, {{BnItemDefId::SOFT_CURRENCY, 10}, {BnItemDefId::TREATS, 2}});
    });
    Glance(visitor, "streak-bonus");
}

// Is defeated on as many cards as the screen can show, wins on two, and tries a single one.
void VisitMatch(Visitor& visitor) {
    visitor.Tap(fmt::format("Level{}", BingoService::User->GetProgress() + 1));
    visitor.Play("wait 1\nwait Slot1");
    visitor.StopAt("before-match");
    visitor.Tap("Slot1");
    visitor.StopAt("team");
    visitor.Tap("ButtonBack");
    visitor.Wait(1);
    visitor.Tap(visitor.CanTap("CardSelectButton_4") ? "CardSelectButton_4"
                                                     : "CardSelectButton_2");  // on a phone
    visitor.WaitFor<PopupGameplayTip>();
    visitor.StopAt("tip", 0.5);
    visitor.WaitFor<PopupGameplayObjectives>();
    visitor.StopAt("objectives", 2.5);
    PlayAWhile(visitor, "match-most-cards");
    visitor.Tap("Options");
    Glance(visitor, "match-options");
    BingoCounter& bingos = BingoService::Game->BingoGameStatsHandler.BingoCounter;
    bingos.SetLimit(bingos.BingoOrder());
    visitor.WaitFor<PopupBonusBingo>();
    visitor.StopAt("bonus-bingo");
    visitor.Tap("Popup_BonusBingo/ButtonClose");
    visitor.WaitFor<PopupGameplayFinish>();
    visitor.StopAt("match-lost", 1);
    visitor.BackTo<PopupPostGameplay>();
    visitor.StopAt("result-lost", 3);

    visitor.Tap("ButtonAgain");
    visitor.BackTo<PopupPreGameplay>();
    visitor.Play("wait CardSelectButton_2\ntap CardSelectButton_2");
    PlayAWhile(visitor, "match-two-cards");
    Show<PopupExtraDaub>();
    Glance(visitor, "extra-daubs");
    LocalGameTest::DecideMatch(2);
    visitor.BackTo<PopupPostGameplay>();
    visitor.StopAt("result-won", 4);
    visitor.BackToMap();

    BingoService::Navigation->PlayMatch({.HasPlayed = true, .RoomId = 12, .CardNumber = 1});
    PlayAWhile(visitor, "match-one-card");
    LocalGameTest::DecideMatch(0);
    visitor.BackTo<PopupPostGameplay>();
    visitor.BackToMap();
}

void VisitEvent(Visitor& visitor) {
    const GameEventPtr event = BingoService::GameEvent->CurrentActiveEvent();
    ShowEventPopup<PopupGameEventInterstitial>(event);
    visitor.StopAt("event-invitation");
    visitor.Tap("ButtonGoToEvent");
    visitor.Play("until CardSelectButton_2 ButtonJoin");
    visitor.StopAt("event-before-match");
    visitor.Tap("CardSelectButton_2");
    visitor.WaitForFirstBall();
    LocalGameTest::DecideMatch(2);
    visitor.WaitFor<PopupGameEventPostGameplay>();
    visitor.StopAt("event-result", 4);
    visitor.Play("until ButtonStoryMap ButtonClose\nwait 3\nuntil ButtonStoryMap ButtonClose");
    visitor.StopAt("event-map");
    visitor.Tap("ButtonStoryMap");
    visitor.BackToMap();
    ShowEventPopup<PopupGameEventExpired>(event);
    Glance(visitor, "event-expired");
}

void VisitNotices(Visitor& visitor) {
    BingoPopup::ShowError("Warning_Network_Timeout", "408");
    Glance(visitor, "error");
    BingoPopup::ShowConfirmation("Confirm_Title", "Popup_Quit_Confirmation_Text");
    Glance(visitor, "question");
    BingoPopup::ShowWaiting();
    Glance(visitor, "waiting");
    PopupReachability::Create("Warning_Network_Internet", {}, "not an address");
    Glance(visitor, "no-network");
    Show<PopupException>(
        [](PopupException& popup) { popup.SetStackTrace("It failed on purpose", "in the tour"); });
    Glance(visitor, "exception");

    const ThrowAwayFolder logs;
    for (int day = 1; day <= 8; ++day)
        AppendFile(logs.Path() / fmt::format("log-2027-01-{:02}.txt", day), "");
    Show<PopupFileBrowser>([&](PopupFileBrowser& popup) { popup.Init(logs.Path(), {}); });
    Glance(visitor, "files");
}

}  // namespace bingo
