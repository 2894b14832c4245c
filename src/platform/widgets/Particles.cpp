#include "platform/widgets/Particles.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "foundation/fields/Convert.h"
#include "foundation/text/StringTools.h"

namespace bingo {

FIELDS(Range, Min, Max)
FIELDS(Particles, BASE(Widget), Images, Burst, Rate, Duration, StartsByItself, IsEmitting, Lifetime,
       Direction, Speed, Gravity, Drag, PictureScale, PictureRotation, Spin, ScaleOverLife, AlphaOverLife,
       Colours)

namespace {

constexpr float RadiansPerDegree = std::numbers::pi_v<float> / 180;

Vector2 Turned(float degrees) {
    return {std::cos(degrees * RadiansPerDegree), std::sin(degrees * RadiansPerDegree)};
}

}  // namespace

bool ParseText(std::string_view text, Range& value) {
    const auto both = FromText<Vector2>(text);
    if (both)
        value = {both->X, both->Y};
    return both.has_value();
}

void Particles::Play() {
    for (Particles* each : Object().FindAllBelow<Particles>())
        each->Start();
}

void Particles::Stop() {
    for (Particles* each : Object().FindAllBelow<Particles>())
        each->_isPlaying = false;
}

void Particles::Clear() {
    for (Particles* each : Object().FindAllBelow<Particles>())
        each->_flying.clear();
}

void Particles::OnEnabled() {
    if (StartsByItself)
        Start();
}

void Particles::OnDisabled() {
    _isPlaying = false;
    _flying.clear();
}

void Particles::Start() {
    if (std::exchange(_isPlaying, true))
        return;
    const Vector2 place = Object().WorldPosition();  // seeds by place, so that neighbours don't look alike
    _random.seed(_random() + std::hash<float>()(place.X) + 2 * std::hash<float>()(place.Y));
    _seconds = _due = 0;
    Emit(Burst);
}

float Particles::Random(Range range) {
    return std::uniform_real_distribution(range.Min, std::max(range.Min, range.Max))(_random);
}

void Particles::Emit(int count) {
    if (_images != Images) {
        _images = Images;
        _pictures.clear();
        for (const std::string_view name : Split(Images, ' '))
            if (!name.empty())
                _pictures.push_back(Object().Owner().Screen->GetSprite(std::string(name)));
    }
    if (!IsEmitting || _pictures.empty())
        return;

    const Rect area = Widget::Bounds();
    for (; count > 0; --count) {
        const float scale = Random(PictureScale);
        _flying.push_back({.Picture = _pictures[std::size_t(_random()) % _pictures.size()],
                           .Position = area.At({Random({0, 1}), Random({0, 1})}),
                           .Velocity = Turned(Random(Direction)) * Random(Speed),
                           .Rotation = Random(PictureRotation),
                           .Spin = Random(Spin),
                           .Scale = scale,
                           .Age = 0,
                           .Lifetime = Random(Lifetime),
                           .Tint = Colours.At(Random({0, 1}))});
    }
}

void Particles::OnFrame() {
    const float seconds = float(Object().Owner().Time.FrameSeconds);
    const float slowing = std::pow(1 - std::clamp(Drag, 0.0f, 1.0f), seconds);
    for (Particle& particle : _flying) {
        particle.Age += seconds;
        particle.Velocity = (particle.Velocity + Gravity * seconds) * slowing;
        particle.Position += particle.Velocity * seconds;
        particle.Rotation += particle.Spin * seconds;
    }
    std::erase_if(_flying, [](const Particle& particle) { return particle.Age >= particle.Lifetime; });

    if (!_isPlaying)
        return;
    _seconds += seconds;
    _due += Rate * seconds;
    const float whole = std::floor(_due);
    _due -= whole;
    Emit(int(whole));
    _isPlaying = Duration > 0 ? _seconds < Duration : Rate > 0;
}

void Particles::Draw(Canvas& canvas, const Matrix& place, Colour tint) {
    for (const Particle& particle : _flying) {
        const float life = particle.Age / particle.Lifetime;
        const float scale = particle.Scale * ScaleOverLife.At(life);
        const Vector2 size = particle.Picture->Size() * scale;
        const Vector2 right = Turned(particle.Rotation);
        const Matrix turned{right.X, right.Y, -right.Y, right.X, particle.Position};
        const Colour colour = (particle.Tint * tint).Faded(AlphaOverLife.At(life));
        canvas.Draw(*particle.Picture, place * turned, {-size.X / 2, -size.Y / 2, size.X, size.Y},
                    {0, 0, 1, 1}, colour);
    }
}

}  // namespace bingo
