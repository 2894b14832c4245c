#pragma once
#include "platform/scene/Curves.h"
#include "platform/scene/Scene.h"

namespace bingo {

// What one value does during a clip.
struct ClipTrack {
    std::string Target;  // a descendant of the player's object by its name; none: the object itself
    std::string
        Field;  // of the target or one of its components: "Alpha", "Position.Y", "FillAmount", "Active"
    Curve Keys;
};

// An operation (see CALL) that a clip calls on its way.
struct ClipCall {
    float At = 0;
    std::string Operation;  // of the player's object or the nearest one above that has it
};

// A short animation.
struct AnimationClip {
    std::string Name;
    List<ClipTrack> Tracks;
    List<ClipCall> Calls;

    float Length() const;  // up to the last key or call
};

// Plays the clips that its template lists, one at a time:
//
//     <Sprite Image="card-panda" With="ClipPlayer">
//       <Clip Name="Hop">
//         <Track Field="Position.Y" Keys="0 0, 0.15 12 EaseOut, 0.5 0 BounceIn"/>
//         <Call At="0.5" Operation="OnLanded"/>
//       </Clip>
//     </Sprite>
class ClipPlayer : public Component {
  public:
    List<AnimationClip> Clips;
    bool StartsByItself = false;  // with the first clip, each time that its object is shown
    bool Loops = false;
    float Speed = 1;  // below 0 it plays backwards
    Event<> Finished;

    void Play(std::string_view name = {});  // from its beginning; the first one without a name
    void Stop() { _isPlaying = false; }
    void Rewind() { SetTime(0); }
    void SetTime(float seconds);  // shows the last clip played, or else the first, as it is then
    float Time() const { return _time; }
    bool IsPlaying() const { return _isPlaying; }

    void OnEnabled() override;
    void OnDisabled() override { Stop(); }
    void OnFrame() override;

  private:
    void Call(const std::string& operation);

    const AnimationClip* _current = nullptr;
    float _time = 0;
    bool _isPlaying = false;
};

}  // namespace bingo
