#pragma once
#include "foundation/Clock.h"

namespace bingo {

// Stamps of frames, with which a popup could ignore the tap that opened it. The game doesn't use them.
struct AppInput {
    static void InitFrame(std::int64_t& frame) { frame = -1; }  // no stamp yet
    static std::int64_t GetFrame(const Clock& clock) { return clock.FrameCount; }
    static bool IsFresh(const Clock& clock, std::int64_t frame) {
        return frame >= 0 && frame < GetFrame(clock);
    }
};

}  // namespace bingo
