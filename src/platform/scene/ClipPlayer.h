#pragma once
#include "platform/scene/Curves.h"
#include "platform/scene/Scene.h"

namespace bingo {

// How one value changes during a clip.
struct ClipTrack {
    std::string Target;  // the name of a descendant; if empty, the object of the ClipPlayer itself
    std::string Field;   // of the target or a component on it: "Alpha", "Position.Y", "Active"
    Curve Keys;
};

// An operation (see CALL) that a clip calls at a certain time.
struct ClipCall {
    float At = 0;
    std::string Operation;  // of the ClipPlayer's object or the nearest ancestor that has it
};

// A short animation.
struct AnimationClip {
    std::string Name;
    List<ClipTrack> Tracks;
    List<ClipCall> Calls;

    float Length() const;  // seconds to the last key or call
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
    bool StartsByItself = false;  // plays the first clip each time that its object is shown
    bool Loops = false;
    float Speed = 1;  // below 0 it plays backwards
    Event<> Finished;

    void Play(std::string_view name = {});  // starts a clip over; without a name, the first one
    void Stop() { _isPlaying = false; }
    void Rewind() { SetTime(0); }
    void SetTime(float seconds);  // shows the last clip played, or the first if none was, at the given time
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
