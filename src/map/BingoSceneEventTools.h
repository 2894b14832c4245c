#pragma once
#include "foundation/Routine.h"
#include "platform/drawing/Canvas.h"

// The picture behind a match, which each chapter has in a bundle of its own.
namespace bingo::BingoSceneEventTools {

std::string GetBackgroundAssetNameStory(std::int64_t chapterId);

// None when it can't be had within a few seconds: the match is played without, and the next one tries again.
Routine<PicturePtr> DoRoomBackground(std::string assetName);

}  // namespace bingo::BingoSceneEventTools
