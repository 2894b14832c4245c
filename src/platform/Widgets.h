#pragma once
#include "platform/Geometry.h"
#include "platform/Scene.h"

namespace bingo {

// Lifts all widgets below it over those of panels with a smaller depth.
class Panel : public Component {
  public:
    std::int32_t Depth = 0;
};

// Something to be seen, centred on its object.
class Widget : public Component {
  public:
    Vector2 Size;
    std::int32_t Depth = 0;  // within its panel
    Colour Tint;
    bool Contains(Vector2 point) const;
};

// A picture.
class Sprite : public Widget {
  public:
    std::string Image;
};

// A line of text.
class Label : public Widget {
  public:
    std::string Caption;
    std::int32_t FontSize = 24;
};

// A picture with a caption that answers a tap.
class Button : public Sprite {
  public:
    std::string Caption;
    bool IsClickable = true;
    Event<> Click;
};

Vector2 WorldPosition(const SceneObject& object);
float WorldScale(const SceneObject& object);
std::vector<Widget*> VisibleWidgets(SceneObject& root);  // back to front

// Clicks the foremost button there. A mouse, a finger and a test all come in here.
void Tap(Scene& scene, Vector2 point);

}  // namespace bingo
