#include "server/events/EventContent.h"

#include <gmock/gmock.h>

#include "app/BingoLocalization.h"
#include "app/ServiceLanguage.h"
#include "app/assets/ResourceFacade.h"
#include "gameevent/EventSceneTools.h"
#include "gameevent/GameEventHelper.h"
#include "gameevent/map/BingoSceneMapEvent.h"
#include "main/GameTest.h"
#include "platform/drawing/Image.h"
#include "server/AllServices.h"

namespace bingo {

// All events that come with the game.
class EventContentTest : public GameTest {
  protected:
    EventContentTest() {
        Start();
        for (const auto& event : Server().Content->Events)
            Events.push_back(std::make_shared<BnEventDto>(
                BnEventDto{event->Id, std::make_shared<BnEventPropertiesDto>(event->Properties)}));
        EXPECT_FALSE(Events.empty());
    }
    std::vector<GameEventPtr> Events;
};

TEST_F(EventContentTest, EventsHaveTheirTextsInEachLanguage) {
    // Keys of texts, in which {} stands for the event's LocKey, and the tokens that these texts may use.
    constexpr auto Rule =
        "[count_total_rooms] [max_level] [name_collectables_item] [count_topdog_reward] "
        "[type_topdog_reward] [interval_topdog_reward] [count_ranked_top]";
    const std::pair<const char*, const char*> texts[] = {
        {"GE_EventName_{} GE_Rules_{}_Title GE_Interstitial_{}_Title GE_Interstitial_{}_Subtitle "
         "GE_RankLost_{}_Title GE_Leaderboard_{}_Title GE_PostGame_{}_Title_Lose "
         "GE_PostGame_{}_Subtitle_Lose "
         "GE_PostGame_{}_Title_Win GE_PostGame_{}_Subtitle_Win GE_PostGame_{}_Title_Complete "
         "GE_PostGame_{}_Subtitle_Complete GE_RewardBonus_{}_Title GE_RewardBonus_{}_RewardTitle "
         "GE_RewardRanked_{}_Title GE_RewardRanked_{}_Subtitle GE_RewardComplete_{}_Title "
         "GE_RewardComplete_{}_Subtitle GE_Rules_RewardsRanked GE_Rules_RewardsCollected "
         "GE_Rules_RewardsComplete GE_Warning_JoinFailed_Expired GE_Warning_JoinFailed_Maximum "
         "GE_Warning_JoinFailed_Unknown GE_MapButton_Ready GE_MapButton_Complete GE_MapButton_Expired "
         "Account_UserNameMe Warning_MatchReport Popup_Waiting_EventLeaderboard",
         ""},
        {"GE_Rules_{}_Rule_0 GE_Rules_{}_Rule_1", Rule},
        {"GE_RankLost_{}_Subtitle", "[name]"},
        {"GE_RewardBonus_{}_Subtitle", "[duration] [time]"},
        {"GE_Rules_TimeLeft GE_Interstitial_TimeLeft GE_MapButton_TimeLeft", "[duration] [measure]"},
        {"GE_Expired_Subtitle GE_CompleteFinal_Subtitle GE_ProgressPanel_Title "
         "Social_Post_EventRanked_Message Social_Post_EventComplete_Message",
         "[eventname]"}};

    const auto table = BingoService::ResourcePool->Load<TextAsset>("Loc/localization");
    for (const auto& [device, locale] : ServiceLanguage::Languages) {
        BingoService::Localization->SetLocale(locale, table->Bytes);
        for (const GameEventPtr& event : Events)
            for (const auto& [keys, tokenNames] : texts) {
                std::vector<TextToken> tokens;
                for (const std::string_view name : Split(tokenNames, ' '))
                    if (!name.empty())
                        tokens.emplace_back(name, "x");
                for (const std::string_view pattern : Split(keys, ' ')) {
                    const std::string key =
                        ReplaceAll(std::string(pattern), {{"{}", event->EventProperties->LocKey}});
                    const std::string text = BingoService::Localization->Get(key, tokens);
                    EXPECT_TRUE(text != key && !text.empty()) << locale << " has no " << key;
                    EXPECT_EQ(text.find('['), std::string::npos) << locale << ", " << key << ": " << text;
                }
            }
    }
}

TEST_F(EventContentTest, EventsFitTheirMapsAndHavePictures) {
    ResourceFacade& resources = *BingoService::ResourceFacade;
    for (const GameEventPtr& event : Events) {
        const Text& theme = event->EventProperties->ThemeKey;
        const std::string background = BingoSceneEventTools::GetBackgroundAssetNameEvent(theme);
        resources.Load(background);
        resources.Load(BingoSceneEventTools::GetChapterAssetName(theme));
        ASSERT_TRUE(PlayUntil([&] { return !resources.IsLoading(); }));
        EXPECT_TRUE(resources.Get<ImageAsset>(background)) << background;
        EXPECT_TRUE(BingoService::ResourcePool->Load("art/" + GameEventHelper::GetBadgeImage(*event)))
            << theme;

        Routine<bool> display = BingoService::SceneMapEvent->DisplayEvent(event);
        EXPECT_TRUE(PlayUntil([&] { return !display.Advance(); }));
    }
    EXPECT_THAT(Logged.Texts, testing::IsEmpty());
}

}  // namespace bingo
