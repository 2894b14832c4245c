#include "flows/BingoFlowGameplayCountdown.h"

#include "app/AudioDefs.h"
#include "app/IAudioManager.h"
#include "flows/BingoFlowTools.h"

namespace bingo {

Routine<> BingoFlowGameplayCountdown::Do() {
    for (int number = Count; number >= 1; --number) {
        co_await BingoFlowTools::Wait(Delay);
        BingoService::Audio->PlaySfx(AudioDefs::GAME_START_COUNTDOWN_PREFIX + std::to_string(number));
    }
    BingoService::Audio->PlaySfx(AudioDefs::GAME_START_COUNTDOWN_FINAL);
}

}  // namespace bingo
