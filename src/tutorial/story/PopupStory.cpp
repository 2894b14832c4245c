#include "tutorial/story/PopupStory.h"

#include "app/BingoService.h"
#include "ui/ScreenManager.h"

namespace bingo {

FIELDS(PopupStory, BASE(Popup), VignetteTime, PanelStory)

void PopupStory::Init(StoryController& storyController) {
    _storyController = &storyController;
    SceneObject& story = storyController.Object();
    story.SetActive(false);
    story.SetParent(*PanelStory);
    story.ResetPlace();
    story.SetActive(true);
}

void PopupStory::OnPush() {
    PanelStory->Alpha = 0;
    BingoService::Async->Enqueue([popup = Ref(this), showing = _showing] { return Run(popup, showing); });
}

void PopupStory::OnPop() {
    _storyController = {};
    ++_showing;
}

// Closes the popup however the story ends, since the player has no way to close it.
Routine<> PopupStory::Run(Ref<PopupStory> popup, int showing) {
    const auto isShown = [&] { return popup && popup->_showing == showing; };
    try {
        if (isShown() && popup->_storyController)
            for (Routine<> story = popup->Do(); isShown() && story.Advance();)
                co_await NextStep();
    } catch (const std::exception& error) {
        LogException(error);
    }
    if (isShown())
        BingoService::Screen->PopScreen(*popup);  // even below another popup
}

Routine<> PopupStory::Do() {
    _storyController->Reset();
    co_await Fade(0, 1);
    _storyController->PlayNext();
    while (!IsOnTop() || _storyController->IsPlaying() ||
           _storyController->SegmentIndex() < _storyController->SegmentCount())
        co_await NextStep();
    co_await Fade(1, 0);
    _storyController->Reset();
}

Routine<> PopupStory::Fade(float from, float to) {
    const InteractionBlock block;
    for (double seconds = 0; seconds < VignetteTime; seconds += Clock::StepSeconds) {
        PanelStory->Alpha = Mix(from, to, float(seconds / VignetteTime));
        co_await NextStep();
    }
    PanelStory->Alpha = to;
}

}  // namespace bingo
