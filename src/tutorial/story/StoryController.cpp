#include "tutorial/story/StoryController.h"

#include <fmt/format.h>

#include "app/AudioDefs.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"

namespace bingo {

FIELDS(BingoStoryController, Story, LabelText, PlayNow)
FIELDS(QuorbleStoryController)

void BingoStoryController::OnCreated() {
    ShowChildren(false);
    _animation = Object().Find<ClipPlayer>();
    if (_animation)
        _animation->Loops = false;  // or the story would have no end
}

// Restarts the current clip, which a popup over the story may have interrupted.
void BingoStoryController::OnEnabled() {
    if (_indexCurrent == 0)
        return;
    --_indexCurrent;
    PlayNext();
}

void BingoStoryController::Reset() {
    PlayNow = false;
    _indexCurrent = 0;
    if (!_animation)
        return;
    _animation->Stop();
    _animation->Rewind();
}

void BingoStoryController::OnFixedStep() {
    if (!PlayNow || _indexCurrent >= SegmentCount())
        return;
    PlayNow = false;  // first, so that an exception below isn't repeated at every step
    const AnimationClip& clip = _animation->Clips[_indexCurrent++];
    BingoService::Audio->PlaySfx(AudioDefs::BUTTON_PLAY_TAP);
    ShowChildren(true);
    _animation->Speed = 1;
    _animation->Play(clip.Name);
    SetText(_indexCurrent);
}

void BingoStoryController::SetText(int index) {
    LabelText->Caption = BingoService::Localization->Get(fmt::format("Story_{}_{}", Story, index));
}

void BingoStoryController::ShowChildren(bool isShown) {
    for (const auto& child : Object().Children())
        child->SetActive(isShown);
}

void QuorbleStoryController::OnClick() {
    PlayNext();
    BingoService::Audio->PlaySfx(AudioDefs::BUTTON_PLAY_TAP);
}

}  // namespace bingo
