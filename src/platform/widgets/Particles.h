#pragma once
#include <random>

#include "platform/scene/Curves.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// A range of random values. Its text is "80,120", or a single number for both ends.
struct Range {
    float Min = 0, Max = 0;
};
bool ParseText(std::string_view text, Range& value);
template <>
struct Describe<Range> : DescribeWithText<Range> {};

// Many small pictures that fly, spin and fade: confetti, sparks, petals. They start anywhere within Size, and
// move with the object.
class Particles : public Widget {
  public:
    std::string Images;          // names separated by spaces; each particle takes one at random
    std::int32_t Burst = 0;      // number of particles at the start
    float Rate = 0;              // particles a second after that
    float Duration = 0;          // seconds until it stops by itself; 0 is endless, unless Rate is 0
    bool StartsByItself = true;  // each time that its object is shown
    bool IsEmitting = true;      // if false, runs on without new particles

    Range Lifetime{1, 1};     // seconds
    Range Direction{0, 360};  // degrees; 90 is up
    Range Speed{100, 100};    // units a second
    Vector2 Gravity;          // added to the velocity each second
    float Drag = 0;           // share of the speed lost each second
    Range PictureScale{1, 1};
    Range PictureRotation;    // degrees
    Range Spin;               // degrees a second
    Curve ScaleOverLife = 1;  // over its lifetime, from 0 to 1
    Curve AlphaOverLife = 1;
    Gradient Colours;  // each particle takes one at random and keeps it

    void Play();   // starts this and all Particles below it, except those that still emit
    void Stop();   // emits no more particles, here and below
    void Clear();  // removes all particles, here and below
    bool IsPlaying() const { return _isPlaying || !_flying.empty(); }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;

  private:
    // A picture in flight.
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

    std::string _images;  // the names that _pictures was loaded for
    std::vector<PicturePtr> _pictures;
    std::vector<Particle> _flying;
    std::minstd_rand _random;  // its own, so as not to change the game's random numbers
    float _seconds = 0;        // since it started
    float _due = 0;            // fraction of the next particle
    bool _isPlaying = false;
};

}  // namespace bingo
