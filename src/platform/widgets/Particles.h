#pragma once
#include <random>

#include "platform/scene/Curves.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// Somewhere between two values. Its text is "80,120"; a single number has no other.
struct Range {
    float Min = 0, Max = 0;
};
bool ParseText(std::string_view text, Range& value);
template <>
struct Describe<Range> : DescribeWithText<Range> {};

// Many small pictures that fly, spin and fade: confetti, sparks, petals. They come from all over its Size,
// and move with its object.
class Particles : public Widget {
  public:
    std::string Images;          // names with spaces between; each particle takes one of them
    std::int32_t Burst = 0;      // so many at once, when it starts
    float Rate = 0;              // and so many a second after that,
    float Duration = 0;          // for so many seconds; 0: until it is stopped
    bool StartsByItself = true;  // each time that its object is shown
    bool IsEmitting = true;      // off: it runs on, but nothing new comes

    Range Lifetime{1, 1};     // seconds
    Range Direction{0, 360};  // degrees; 90 is up
    Range Speed{100, 100};    // units a second
    Vector2 Gravity;          // what is added to that each second
    float Drag = 0;           // the share of the speed that the air takes in a second
    Range PictureScale{1, 1};
    Range PictureRotation;    // degrees
    Range Spin;               // degrees a second
    Curve ScaleOverLife = 1;  // from 0, its birth, to 1, its end
    Curve AlphaOverLife = 1;
    Gradient Colours;  // each takes one of them and keeps it

    void Play();   // from its start, here and below; what still emits goes on undisturbed
    void Stop();   // nothing new comes, here and below
    void Clear();  // all are gone at once, here and below
    bool IsPlaying() const { return _isPlaying || !_flying.empty(); }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;

  private:
    // One of them.
    struct Particle {
        PicturePtr Picture;
        Vector2 Position, Velocity;
        float Rotation, Spin, Scale;
        float Age, Lifetime;
        Colour Tint;
    };
    void Start();
    void Emit(int count);
    float Random(Range range);

    std::string _images;  // of which these are the pictures
    std::vector<PicturePtr> _pictures;
    std::vector<Particle> _flying;
    std::minstd_rand _random;  // its own, so that the game's draws stay the same
    float _seconds = 0;        // since it started
    float _due = 0;            // particles, of which only whole ones come
    bool _isPlaying = false;
};

}  // namespace bingo
