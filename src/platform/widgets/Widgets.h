#pragma once
#include <array>

#include "platform/drawing/Canvas.h"
#include "platform/scene/Scene.h"

namespace bingo {

// Lifts all widgets below it over those of panels with a smaller Depth.
class Panel : public Component {
  public:
    std::int32_t Depth = 0;

    // With a size, what lies below shows only in this window. A list moves its object one way and ClipOffset
    // the other, so that the window stays where it is.
    Vector2 ClipSize;
    Vector2 ClipOffset;
    Event<> ClipMoved;

    bool HasWindow() const { return ClipSize.X > 0 && ClipSize.Y > 0; }
    Rect Window() const;                           // in its object's own units
    std::array<Vector2, 4> WindowCorners() const;  // in the scene, from the lower left with the clock

    Panel* AsPanel() override { return this; }
};

// The top of a screen or a map: below it the screen is DesignHeight units high. Those with a higher Order lie
// in front.
class UiRoot : public Panel {
  public:
    float DesignHeight = Canvas::Height;
    std::int32_t Order = 0;

    Vector2 Size() const;  // of the screen, in units of what lies below
    void OnCreated() override { OnFrame(); }
    void OnFrame() override;
};

// Something to be seen or touched. One by itself is an invisible area.
class Widget : public Component {
  public:
    Vector2 Size;                        // where it is 0, the picture or text decides
    bingo::Pivot Pivot = Pivot::Center;  // which point of it lies on its object
    std::int32_t Depth = 0;              // within its panel; equal ones are in the order of the scene
    Colour Tint;
    bool IsTouchable = false;  // takes the touches on it, so they don't reach what's behind

    virtual Vector2 ShownSize() const { return Size; }
    virtual Rect Bounds() const;                    // in its object's own units
    Rect BoundsIn(const SceneObject& other) const;  // in those of another one
    bool Contains(Vector2 worldPoint) const;
    virtual bool AnswersTouches() const { return true; }  // else it takes them in silence

    // The place is that of its object; the tint has the alpha of all that it lies in.
    virtual void Draw(Canvas&, const Matrix& /*place*/, Colour /*tint*/) {}
    Widget* AsWidget() override { return this; }
};

// A plain rectangle, such as the shade behind a popup.
class Area : public Widget {
  public:
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;
};

// A picture by its name. With one side of its size it keeps its proportions.
class Sprite : public Widget {
  public:
    std::string Image;
    bingo::Shade Shade = Shade::Colour;
    float Border = 0;               // corners that reach so far keep their shape, the middle stretches
    bool KeepsProportions = false;  // fits into its size
    float FillAmount = 1;           // the share of it that shows
    Side FillFrom = Side::Left;

    Vector2 NaturalSize() const;  // of the picture
    virtual const std::string& ShownImage() const { return Image; }
    virtual bingo::Shade ShownShade() const { return Shade; }
    Vector2 ShownSize() const override;
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;

  private:
    const PicturePtr& Find() const;

    // Kept as long as the name stays.
    mutable PicturePtr _picture;
    mutable std::string _image;
    mutable bingo::Shade _shade = Shade::Colour;
};

// A picture that was downloaded or made while playing, or a pattern.
class Texture : public Widget {
  public:
    PicturePtr Picture;
    std::string Image;  // a sprite to begin with, unless it has a picture by then
    Rect Uv;            // the part that shows: 0 to 1 each way is all of it, and beyond that it repeats

    void OnCreated() override;
    Vector2 ShownSize() const override;
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;
};

// A text that is laid out anew only when it changes.
class Writing {
  public:
    // Wraps in the width of the room and shrinks until it fits; 0 is endless. With a least size it is cut
    // instead of shrinking beyond that.
    void Set(Canvas& canvas, const std::string& text, TextStyle style, Vector2 room, float leastSize = 0);
    Vector2 Size() const { return _picture ? _picture->Size() : Vector2(); }
    void Draw(Canvas& canvas, const Matrix& place, const Rect& area, float alpha) const;

  private:
    PicturePtr _picture;  // none for an empty text
    std::string _text;
    TextStyle _style;
    Vector2 _room;
    Colour _tint;
};

// A text. With a size it wraps in its width and shrinks to fit.
class Label : public Widget {
  public:
    std::string Caption;
    float FontSize = 24;
    float LeastFontSize = 0;  // where a long name ends in "..." rather than shrink on
    std::string Font = "ExtraBold";
    TextAlignment Alignment = TextAlignment::Centre;
    Colour Shadow{0, 0, 0, 0};   // hard, a little lower
    Colour Outline{0, 0, 0, 0};  // all round
    bool HasColourCodes = true;

    Vector2 TextSize() const;  // as it is written now
    Vector2 ShownSize() const override;
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;

  private:
    const Writing& Written() const;
    mutable Writing _writing;
};

// Push their value into the widget of their object each frame, so that a clip or a curve can drive it.
class AnimatedAlpha : public Component {
  public:
    float Alpha = 1;
    void OnLateFrame() override;
};
class AnimatedColour : public Component {
  public:
    bingo::Colour Colour;
    void OnLateFrame() override;
};

// Triangles at a widget's depth: paths, wheels, charts.
class Mesh : public Widget {
  public:
    std::vector<Vertex> Vertices;
    std::vector<std::int32_t> Triangles;  // three vertices each
    PicturePtr Picture;                   // none: plain colours

    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;
};

// Widens the bounds by all that is seen of an object and below it. The place is that of the object in the
// space of the bounds.
void AddBounds(const SceneObject& object, const Matrix& place, std::optional<Rect>& bounds);

// Draws all that is active on the scene's screen, back to front.
void Draw(Scene& scene);

}  // namespace bingo
