#pragma once
#include "foundation/Routine.h"
#include "platform/drawing/Canvas.h"

// The pictures behind matches. Each chapter has its own, in its own bundle.
namespace bingo::BingoSceneEventTools {

std::string GetBackgroundAssetNameStory(std::int64_t chapterId);

// Returns nullptr if the picture doesn't load within a few seconds. The match is then played without it, and
// the next one tries again.
Routine<PicturePtr> DoRoomBackground(std::string assetName);

}  // namespace bingo::BingoSceneEventTools
