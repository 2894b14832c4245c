#pragma once
#include "platform/scene/ClipPlayer.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// The sequence of a story's pictures, on the root of its template. PopupStory shows it until the last picture
// has begun and nothing is playing.
class StoryController : public Component {
  public:
    virtual bool IsPlaying() const = 0;
    virtual int SegmentIndex() const = 0;
    virtual int SegmentCount() const = 0;
    virtual void PlayNext() = 0;
    virtual void Reset() = 0;
};

// A story whose pictures are the clips of its object's ClipPlayer. A tap starts the next clip; the last one
// ends by itself. Nothing is visible before the first.
class BingoStoryController : public StoryController {
  public:
    std::string Story;  // "forest" has the captions Story_forest_1, Story_forest_2 and so on
    Ref<Label> LabelText;
    bool PlayNow = false;  // requests the next clip: two taps within a step start only one

    bool IsPlaying() const override { return _animation && _animation->IsPlaying(); }
    int SegmentIndex() const override { return _indexCurrent; }
    int SegmentCount() const override { return _animation ? int(_animation->Clips.size()) : 0; }
    void PlayNext() override { PlayNow = true; }
    void Reset() override;

    void OnCreated() override;
    void OnEnabled() override;
    void OnFixedStep() override;
    void OnClick() override { PlayNext(); }

  private:
    void SetText(int index);
    void ShowChildren(bool isShown);

    Ref<ClipPlayer> _animation;
    int _indexCurrent = 0;  // the number of clips started
};

// A story of one picture, which a tap ends.
class QuorbleStoryController : public StoryController {
  public:
    bool IsPlaying() const override { return SegmentIndex() < SegmentCount(); }
    int SegmentIndex() const override { return _segmentIndex; }
    int SegmentCount() const override { return 1; }
    void PlayNext() override { ++_segmentIndex; }
    void Reset() override { _segmentIndex = -1; }

    void OnClick() override;

  private:
    int _segmentIndex = -1;
};

}  // namespace bingo
