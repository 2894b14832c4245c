#include "app/AppStateController.h"
#include "collection/CharacterProgress.h"
#include "collection/CollectionDisplayController.h"
#include "flows/JumpToManager.h"
#include "gameevent/popup/EventInvitations.h"
#include "gifting/news/PopupNewsletter.h"
#include "main/GameTest.h"
#include "map/PopupPreGameplay.h"
#include "online/clients/StaticData.h"
#include "online/records/DeepLink.h"
#include "player/CollectionItems.h"
#include "player/InventoryTools.h"
#include "rewards/challenge/ChallengePopupController.h"
#include "social/account/RedeemPopups.h"
#include "store/screen/PopupStore.h"
#include "store/screen/PurchaseResultPopups.h"
#include "ui/Navigation.h"

namespace bingo {

class LinkTest : public GameTest {
  protected:
    static constexpr std::int64_t Diamonds = 13, Treats = 18;

    void LaunchBy(const std::map<std::string, std::string>& data) {
        TextMap notification;
        for (const auto& [key, value] : data)
            notification[key] = value;
        Launch({.Notification = notification});
    }
    void Refocus() {
        for (const bool hasFocus : {false, true})
            Game->Stage().OnFocussed.Raise(hasFocus);
    }
    // Follows a link. Returns the class of the screen that it opens, or the id of the room.
    std::string Follow(const std::string& link) {
        BingoService::Navigation->FollowLink(link);
        PlayFor(0.6);
        const UIScreen* const top = BingoService::Screen->GetTopScreen();
        const std::string place = Top<PopupPreGameplay>() ? std::to_string(Top<PopupPreGameplay>()->RoomId)
                                  : top                   ? top->ClassName()
                                                          : "";
        if (top)
            EXPECT_TRUE(ComeToRest());
        return place;
    }
};

TEST_F(LinkTest, FollowsValidLinksOnly) {
    Start({.Progress = 12, .Items = {{InventoryTools::GetStarItemDefId(1), 3}, {Diamonds, 1}}});
    std::int64_t itemRoomId = 1;
    while (!BingoService::Data->TryGetRoomRewardItem(itemRoomId))
        ++itemRoomId;
    const std::int64_t itemDefId = *BingoService::Data->TryGetRoomRewardItem(itemRoomId);

    const std::pair<std::string, std::string> links[] = {
        {"room", "13"},
        {"ROOM_Room_7", "7"},
        {"room_firstcomplete", "2"},
        {"room_item_" + std::to_string(itemDefId), std::to_string(itemRoomId)},
        {"spinwheel", "CollectionDisplayController"},
        {"shop", "PopupStore"},
        {"shop_treats", "PopupStore"},
        {"shopitem_com.itemtx.treats5", "PopupStore"},  // too expensive
        {"newsfeed", "PopupNewsletter"}};
    for (const auto& [link, place] : links)
        EXPECT_EQ(Follow(link), place) << link;
    EXPECT_EQ(GetLastViewedCharacterId(),
              BingoService::CollectionItems->GetCharacterIdForCollectionItem(itemDefId));

    for (const std::string& link : std::vector<std::string>{
             "", "_", "rooms", "room_2", "room_room_14", "room_room_-1", "room_room_0", "room_room_x",
             "room_item_1", "room_room_99999999999999999999", "room_room_2_", "shop_hats", "shopitem",
             "shopitem_", "shopitem_com.itemtx.sale.treats5", "room_" + std::string(100'000, '_')})
        EXPECT_EQ(Follow(link), "") << link.substr(0, 40);

    const auto last = static_cast<int>(BingoService::Data->GetRoomIdMax());
    Start({.Progress = last});
    EXPECT_EQ(Follow("room"), std::to_string(last)) << "all rooms are won";
}

TEST_F(LinkTest, FollowsANotificationOnce) {
    const std::pair<std::string, std::function<bool()>> links[] = {
        {"room_room_2", [] { return Top<PopupPreGameplay>() && Top<PopupPreGameplay>()->RoomId == 2; }},
        {"shop_treats",
         [] { return Top<PopupStore>() && Top<PopupStore>()->ActiveGroup() == StoreGroup::Treats; }},
        {"spinwheel", Top<CollectionDisplayController>},
        {"event", Top<PopupGameEventRules>},
        {"dailychallenges",
         [this] { return Find("Challenge").Find<ChallengePopupController>()->IsShowing(); }}};
    Start({.Progress = 7});
    for (const auto& [link, isThere] : links) {
        SCOPED_TRACE(link);
        LaunchBy({{"jumpto", link}});
        Step();
        Refocus();
        ASSERT_TRUE(WaitForMap());
        ASSERT_TRUE(PlayUntil([&] {
            if (!isThere())
                BackOut();  // other popups may come first
            return isThere();
        }));
        Refocus();
        EXPECT_FALSE(BingoService::JumpToManager->HasJumpTo());
    }
}

TEST_F(LinkTest, NotificationBuysOnlyOnce) {
    Start({.Items = {{Diamonds, 100}, {Treats, 0}}});
    LaunchBy({{"JumpTo", "shopitem_com.itemtx.treats5"}});
    for (int step = 0; step < 600 && !Top<PopupPurchaseSuccess>(); ++step) {
        Refocus();
        Step();
    }
    ASSERT_TRUE(WaitFor<PopupPurchaseSuccess>());
    ASSERT_TRUE(ComeToRest());
    Refocus();
    EXPECT_FALSE(BingoService::JumpToManager->HasJumpTo());
    EXPECT_EQ(Stored(Diamonds), 85);
    EXPECT_EQ(Stored(Treats), 5);
}

TEST_F(LinkTest, DeepLinkPaysOnceBeforeTheJump) {
    Start({.Items = {{Diamonds, 100}}});
    LaunchBy({{"data", "lantern"}, {"jumpto", "newsfeed"}});
    ASSERT_TRUE(WaitFor<PopupRedeemSuccess>());
    EXPECT_TRUE(Shows("Diamonds x10"));
    EXPECT_EQ(Owned(Diamonds), 110);
    PressBack();
    EXPECT_TRUE(WaitFor<PopupNewsletter>());

    for (const std::string& key :
         std::vector<std::string>{"lantern", "", "../bnstart?x", std::string(10'000, 'x')}) {
        LaunchBy({{"data", key}, {"jumpto", "newsfeed"}});
        EXPECT_TRUE(WaitFor<PopupNewsletter>()) << key.substr(0, 40);
    }
    Network.LoseResponse("/deeplink/*");
    LaunchBy({{"data", "lantern"}, {"jumpto", "newsfeed"}});
    EXPECT_TRUE(WaitFor<PopupNewsletter>());
    EXPECT_EQ(Stored(Diamonds), 110);
}

TEST_F(LinkTest, NotificationDoesNotInterruptAMatch) {
    Start({.Progress = 7});
    Network.Delay("/iap/startIapSystem", 15);
    LaunchBy({{"jumpto", "event"}});
    ASSERT_TRUE(WaitForMap() && BeginMatch(1));
    PlayFor(15);
    EXPECT_EQ(AppStateController::CurrentAppState, "GamePlay");
}

TEST_F(LinkTest, LastOfTwoLinkedRoomsOpens) {
    Start({.Progress = 7});
    BingoService::JumpToManager->Enqueue("room_room_5");
    EXPECT_EQ(Follow("room_room_2"), "2");
    EXPECT_EQ(AppStateController::CurrentAppState, "Map");
}

TEST_F(LinkTest, SwitchingAccountsForgetsLinks) {
    Start();
    BingoService::JumpToManager->Enqueue("shopitem_com.itemtx.treats5");
    BingoService::Navigation->EnterAccount();
    EXPECT_FALSE(BingoService::JumpToManager->HasJumpTo());
}

}  // namespace bingo
