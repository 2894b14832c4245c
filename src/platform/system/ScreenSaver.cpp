#include "platform/system/ScreenSaver.h"

#include <SDL_video.h>

namespace bingo {

void KeepDisplayAwake(bool isKeptAwake) {
    isKeptAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

}  // namespace bingo
