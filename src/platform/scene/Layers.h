#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// All active widgets from back to front, for drawing and touches. Reused each frame to avoid allocations.
class Layers {
  public:
    // A widget with all that it inherits from its ancestors.
    struct Layer {
        Widget* Shown;
        Matrix Place;
        float Alpha;
        int Window;  // index of the innermost clip window around it, or -1
    };
    // A panel's clip window.
    struct Window {
        Rect Area;
        Matrix Place;
        int Outer;  // the next window around it, or -1
    };

    void Gather(const SceneObject& root);

    int Count() const { return int(_order.size()); }
    const Layer& At(int index) const { return _layers[_order[index].Layer]; }  // 0 is at the back
    const Window& WindowAt(int window) const { return _windows[window]; }
    // True if the point lies in the given window and in all windows that enclose it.
    bool IsThrough(int window, Vector2 point) const;
    SceneObject* Hit(Vector2 point) const;  // the foremost touchable object there, or null

  private:
    // What an object inherits from its ancestors.
    struct Inherited {
        Matrix Place;
        float Alpha = 1;
        int Window = -1;
        std::int32_t Root = 0;
        std::int32_t Base = 0;
        std::int32_t Panel = 0;
    };
    // The sort key of a layer.
    struct Rank {
        std::int32_t Root, Panel, Widget, Layer;
        auto operator<=>(const Rank&) const = default;
    };
    void Add(const SceneObject& object, Inherited inherited);

    std::vector<Layer> _layers;
    std::vector<Window> _windows;
    std::vector<Rank> _order;
};

}  // namespace bingo
