#pragma once
#include <array>

#include "platform/drawing/Canvas.h"
#include "platform/scene/Scene.h"

namespace bingo {

// A group of widgets, in front of those in panels with a smaller Depth.
class Panel : public Component {
  public:
    std::int32_t Depth = 0;

    // If set, the content only shows in a window of this size. A list moves its object one way and ClipOffset
    // the other, so that the window stays where it is.
    Vector2 ClipSize;
    Vector2 ClipOffset;
    Event<> ClipMoved;

    bool HasWindow() const { return ClipSize.X > 0 && ClipSize.Y > 0; }
    Rect Window() const;                           // in its object's coordinates
    std::array<Vector2, 4> WindowCorners() const;  // in the scene, clockwise from the lower left

    Panel* AsPanel() override { return this; }
};

// The root of a part of the display, such as a map or all popups. Scales its content so that the canvas is
// DesignHeight units high. Roots with a higher Order are in front.
class UiRoot : public Panel {
  public:
    float DesignHeight = Canvas::Height;
    std::int32_t Order = 0;

    Vector2 Size() const;  // of the canvas, in the units of its content
    void OnCreated() override { OnFrame(); }
    void OnFrame() override;
};

// Something to see or touch. A plain Widget is an invisible area.
class Widget : public Component {
  public:
    Vector2 Size;                        // a side of 0 follows from the picture or text
    bingo::Pivot Pivot = Pivot::Center;  // the point of the widget that lies on its object
    std::int32_t Depth = 0;              // within panels of the same Depth; equal depths are in scene order
    Colour Tint;
    bool IsTouchable = false;  // takes the touches on it, so they don't reach what's behind

    virtual Vector2 ShownSize() const { return Size; }
    virtual Rect Bounds() const;                    // in its object's coordinates
    Rect BoundsIn(const SceneObject& other) const;  // in the coordinates of another object
    bool Contains(Vector2 worldPoint) const;
    virtual bool ReactsToTouches() const { return true; }  // if false, blocks touches without reacting

    // Draws the widget at the place of its object. The tint includes the alpha of all ancestors.
    virtual void Draw(Canvas&, const Matrix& /*place*/, Colour /*tint*/) {}
    Widget* AsWidget() override { return this; }
};

// A plain rectangle, such as the shade behind a popup.
class Area : public Widget {
  public:
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;
};

// A picture by its name. If one side of Size is 0, it keeps its proportions.
class Sprite : public Widget {
  public:
    std::string Image;
    bingo::Shade Shade = Shade::Colour;
    float Border = 0;               // corners of this size keep their shape, the rest stretches
    bool KeepsProportions = false;  // fits the picture into Size
    float FillAmount = 1;           // the visible share
    Side FillFrom = Side::Left;

    Vector2 NaturalSize() const;  // of the picture
    virtual const std::string& ShownImage() const { return Image; }
    virtual bingo::Shade ShownShade() const { return Shade; }
    Vector2 ShownSize() const override;
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;

  private:
    const PicturePtr& Find() const;

    // The picture last found, kept until its name or shade changes.
    mutable PicturePtr _picture;
    mutable std::string _image;
    mutable bingo::Shade _shade = Shade::Colour;
};

// A picture that was downloaded or made while playing, or a pattern. It has its natural size only if both
// sides of Size are 0.
class Texture : public Widget {
  public:
    PicturePtr Picture;
    std::string Image;  // a sprite to start with, unless Picture is already set
    Rect Uv;            // the visible part: 0 to 1 each way is the whole picture, beyond that it repeats

    void OnCreated() override;
    Vector2 ShownSize() const override;
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;
};

// A text that is laid out again only when something about it changes.
class TextLayout {
  public:
    // Wraps the text at the given width and shrinks it to fit, but not below 40% of its size; a side of 0 is
    // unlimited. With a minSize, what still doesn't fit is cut.
    void Set(Canvas& canvas, const std::string& text, TextStyle style, Vector2 space, float minSize = 0);
    Vector2 Size() const { return _picture ? _picture->Size() : Vector2(); }
    void Draw(Canvas& canvas, const Matrix& place, const Rect& area, float alpha) const;

  private:
    PicturePtr _picture;  // null for an empty text
    std::string _text;
    TextStyle _style;
    Vector2 _space;
    float _minSize = 0;
    Colour _tint;
};

// A text. If Size is set, it wraps at its width and shrinks to fit.
class Label : public Widget {
  public:
    std::string Caption;
    float FontSize = 24;
    float MinFontSize = 0;  // where a long text is cut with "..." rather than shrunk further
    std::string Font = "ExtraBold";
    TextAlignment Alignment = TextAlignment::Centre;
    Colour Shadow{0, 0, 0, 0};   // hard-edged, slightly lower
    Colour Outline{0, 0, 0, 0};  // around the letters
    bool HasColourCodes = true;

    Vector2 TextSize() const;  // as currently laid out
    Vector2 ShownSize() const override;
    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;

  private:
    const TextLayout& Layout() const;
    mutable TextLayout _layout;
};

// Copy their value into the tint of their object's widget each frame.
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

// A widget made of triangles, such as a path or a vignette.
class Mesh : public Widget {
  public:
    std::vector<Vertex> Vertices;
    std::vector<std::int32_t> Triangles;  // three vertices each
    PicturePtr Picture;                   // null for plain colours

    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;
};

// Widens the bounds by all active widgets of an object and below it, or by the window of a panel that has
// one. `place` maps the object's coordinates to those of the bounds.
void AddBounds(const SceneObject& object, const Matrix& place, std::optional<Rect>& bounds);

// Draws all active widgets on the scene's canvas, back to front.
void Draw(Scene& scene);

}  // namespace bingo
