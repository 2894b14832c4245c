#pragma once
#include "foundation/Clock.h"

namespace bingo {

// Stamps a frame, so that the tap that began something is not also taken for its answer.
struct AppInput {
    static void InitFrame(std::int64_t& frame) { frame = -1; }  // none is stamped
    static std::int64_t GetFrame(const Clock& clock) { return clock.FrameCount; }
    static bool IsFresh(const Clock& clock, std::int64_t frame) {
        return frame >= 0 && frame < GetFrame(clock);
    }
};

}  // namespace bingo
