#pragma once

namespace bingo {

// Ids of the sounds in content/sounds, for use in code.
struct AudioDefs {
    static constexpr auto CATEGORY_SFX = "Sfx";
    static constexpr auto CATEGORY_MUSIC = "Music";
    static constexpr auto CATEGORY_VOICE = "Voice";
    static constexpr auto CATEGORY_STINGER = "Stinger";

    // Voices, one per language. The id of a line is the voice with one of the suffixes below, or with the
    // column and number of a ball: "b12".
    static constexpr auto VOICE_EN_US = "aud_vo_uk_f_";
    static constexpr auto VOICE_FR_CA = "aud_vo_fr_f_";
    static constexpr auto VOICE_ES_MX = "aud_vo_sp_m_";

    static constexpr auto BINGO_CALL_VALID_VO = "bingo";
    static constexpr auto BINGO_CALL_INVALID_VO = "badBingo";
    static constexpr auto BINGO_CALL_OPPONENT_VO = "otherBingo";
    static constexpr auto MYSTERY_BALL_VO = "mysteryBall";
    static constexpr auto MYSTERY_BALL_TREATS_VO = "mysteryBallTreats";
    static constexpr auto MYSTERY_BALL_SCORE_VO = "mysteryBallScore";
    static constexpr auto MYSTERY_BALL_DOUBLE_DAUB_VO = "mysteryBallDoubleDaub";
    static constexpr auto MYSTERY_BALL_DAUB_VO = "mysteryBallDaubs";

    static constexpr auto STINGER_CHIMES = "qv_stinger_chimes";
    static constexpr auto STINGER_HARP = "qv_stinger_harp";
    static constexpr auto STINGER_PIZZ = "qv_stinger_pizzViola";
    static constexpr auto STINGER_TRILL = "qv_stinger_trillViola";
    static constexpr auto STINGER_TYMPANI = "qv_stinger_tympani";

    static constexpr auto MUSIC_DEFAULT = "aud_music_dynamic_0";
    static constexpr auto MUSIC_THEME = "aud_music_dynamic_0";
    static constexpr auto MUSIC_GAMEPLAY = "aud_music_dynamic_1";

    // The match
    static constexpr auto NEW_DAUB = "aud_sfx_newDaub1_v3";
    static constexpr auto DAUB_NONE = "aud_sfx_winnersGridLoop_v1";
    static constexpr auto EXTRA_DAUB_LANDING = "aud_sfx_daub";
    static constexpr auto EXTRA_DAUB_FLYING = "aud_sfx_extraDaubFly_v1";
    static constexpr auto BINGO_CALL_INVALID_FX = "aud_sfx_swipeBingoBad";
    static constexpr auto BINGO_ALERT = "aud_sfx_finalTenBingoAlert";
    static constexpr auto BINGO_HURRY = "aud_sfx_lastTenBingoHurryBeep";
    static constexpr auto CARD_VISUAL_STATE_CHANGE = "aud_sfx_changeColor_v1";
    static constexpr auto CARD_COMBO_EFFECT = "aud_sfx_bingoMagicClaps_v1";
    static constexpr auto LOTTO_DAUB_FAILED = "aud_sfx_lottoDaubIncorrect";
    static constexpr auto LOTTO_DAUB_SUCCESS = "aud_sfx_lottoDaubSuccess";
    static constexpr auto SQUARE_BONUS_COLLECT_GOLD = "aud_sfx_coinTileDaub";
    static constexpr auto SQUARE_BONUS_COLLECT_SPINS = "aud_sfx_spinTileDaub";
    static constexpr auto SQUARE_BONUS_COLLECT_HEAT = "aud_sfx_boneCollect_v1";
    static constexpr auto SQUARE_BONUS_COLLECT_TREATS = "aud_sfx_treatCollect_v1";
    static constexpr auto BLOCKER_SAND = "aud_sfx_blockerSand_v1";
    static constexpr auto BLOCKER_BALL = "aud_sfx_blockerBall_v1";
    static constexpr auto ADD_BALL_SUCCESS = "aud_sfx_addBallSuccess_v2";
    static constexpr auto ADD_BALL_CONFIRM = "aud_sfx_addBall_confirmation_v2";
    static constexpr auto OBJECTIVES_PANEL_TRANSITION = "aud_sfx_objectivesWipe_v1";
    static constexpr auto GAME_START_COUNTDOWN_PREFIX = "aud_sfx_countdown";  // followed by 3, 2 or 1
    static constexpr auto GAME_START_COUNTDOWN_FINAL = "aud_sfx_countdown_go";
    static constexpr auto ROUND_OVER = "aud_sfx_endOfRound";
    static constexpr auto ROUND_OVER_SUCCESS = "aud_sfx_levelSuccess_v1";
    static constexpr auto ROUND_OVER_FAILURE = "aud_sfx_gameFailed_v1";
    static constexpr const char* STAR_METER[] = {"aud_sfx_starMeter1_v1", "aud_sfx_starMeter2_v1",
                                                 "aud_sfx_starMeter3_v1"};  // by star, from the first

    // Mystery balls
    static constexpr auto MYSTERY_BALL_TAPPED = "aud_sfx_mysteryBall_tapped";
    static constexpr auto MYSTERY_BALL_ORBIT = "aud_sfx_mysteryBall_orbit";
    static constexpr auto MYSTERY_BALL_SCORE = "aud_sfx_mysteryBallScore";
    static constexpr auto MYSTERY_BALL_SPINS = "aud_sfx_mysteryBallSpins";
    static constexpr auto MYSTERY_BALL_DAUB_ROCKET = "aud_sfx_flipperballRocket";
    static constexpr auto MYSTERY_BALL_DAUB_EXPLOSION = "aud_sfx_mysteryBallExplosion";

    // Power plays
    static constexpr auto POWERPLAY_METER_LEVEL_1 = "qv_stinger_trillViola";
    static constexpr auto POWERPLAY_METER_GENERIC_FILLED = "aud_sfx_powerPlayButton_v1";
    static constexpr auto POWERPLAY_METER_TREATS_FILLED = "aud_sfx_treatsButtonReady_v1";
    static constexpr auto POWERPLAY_METER_TREATS_LOOP = "aud_sfx_treatsPowerplayLoop_v2";
    static constexpr auto POWERPLAY_METER_TREATS_TAPPED = "aud_sfx_tapPlayButton";
    static constexpr auto POWERPLAY_METER_DIAMOND_TAPPED = "aud_sfx_tapPlayButton";
    static constexpr auto POWERPLAY_METER_HEAT_TAPPED = "aud_sfx_tapPlayButton";
    static constexpr auto POWERPLAY_CANCELED = "aud_sfx_cancelpowerPlay";

    // Results and screens
    static constexpr auto GAME_RESULTS_STAR_1 = "aud_sfx_wheelWin1";
    static constexpr auto GAME_RESULTS_STAR_2 = "aud_sfx_wheelWin1_2";
    static constexpr auto GAME_RESULTS_STAR_3 = "aud_sfx_wheelWin1_4";
    static constexpr auto GAME_RESULTS_SUMMARY = "aud_sfx_gameSummary_v2";
    static constexpr auto GAME_RESULTS_FIREWORKS = "aud_sfx_fireworksRewards";
    static constexpr auto WINNERS_PANEL_SCROLL = "aud_sfx_winnersGridLoop_v1";
    static constexpr auto REWARD_SUCCESS = "aud_sfx_reward_success";
    static constexpr auto ALERT_MESSAGE = "aud_sfx_alertMessage";
    static constexpr auto BUTTON_PLAY_TAP = "aud_sfx_tapPlayButton";
    static constexpr auto BUTTON_TAP_INVALID = "aud_sfx_winnersGridLoop_v1";
    static constexpr auto INSUFFICIENT_FUNDS = "aud_sfx_notEnoughCoins";
    static constexpr auto PURCHASE_SUCCESS = "aud_sfx_storePurchaseItem";
    static constexpr auto SCREEN_TRANSITION_SWIPE = "aud_sfx_screenTransitionSwipe";
};

}  // namespace bingo
