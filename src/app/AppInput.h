#pragma once
#include "foundation/Clock.h"

namespace bingo {

// Stamps of frames, so that the tap that opens a popup doesn't also press one of its buttons.
struct AppInput {
    static void InitFrame(std::int64_t& frame) { frame = -1; }  // no stamp yet
    static std::int64_t GetFrame(const Clock& clock) { return clock.FrameCount; }
    static bool IsFresh(const Clock& clock, std::int64_t frame) {
        return frame >= 0 && frame < GetFrame(clock);
    }
};

}  // namespace bingo
