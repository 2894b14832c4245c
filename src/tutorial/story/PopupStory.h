#pragma once
#include "tutorial/story/StoryController.h"
#include "ui/UIScreen.h"

namespace bingo {

// The popup of a story: fades it in, lets the player tap through it, fades it out and closes.
class PopupStory : public Popup {
  public:
    void Init(StoryController& storyController);  // the caller must destroy the story's object
    void OnBack() override {}

    float VignetteTime = 1;  // seconds of each fade
    Ref<SceneObject> PanelStory;

  protected:
    void OnPush() override;
    void OnPop() override;

  private:
    static Routine<> Run(Ref<PopupStory> popup, int showing);
    Routine<> Do();
    Routine<> Fade(float from, float to);

    Ref<StoryController> _storyController;
    int _showing = 0;  // counts the times it closed, so that no routine outlives its own story
};

}  // namespace bingo
