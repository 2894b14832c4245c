#pragma once
#include "app/BingoLocalization.h"
#include "app/BingoPreferences.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"

namespace bingo {

// What the game's own widgets find round them, in silence.
struct GalleryServices {
    Registered<EventBus> Bus{BingoService::EventBus};
    Registered<BingoLocalization> Localization{BingoService::Localization, *Bus};
    Registered<BingoPreferences> Preferences{BingoService::Preferences};
    Registered<AudioManagerPassthrough, IAudioManager> Audio{BingoService::Audio};
};

}  // namespace bingo
