#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// All that is seen at the moment, for drawing and for touches. Kept between frames for the sake of its
// memory.
class Layers {
  public:
    // A widget and what its parents make of it.
    struct Layer {
        Widget* Shown;
        Matrix Place;
        float Alpha;
        int Window;  // the innermost that it shows through, or -1
    };
    // That of a panel.
    struct Window {
        Rect Area;
        Matrix Place;
        int Outer;  // the next one round it, or -1
    };

    void Gather(const SceneObject& root);

    int Count() const { return int(_order.size()); }
    const Layer& At(int index) const { return _layers[_order[index].Layer]; }  // 0 is the hindmost
    const Window& WindowAt(int window) const { return _windows[window]; }
    bool IsThrough(int window, Vector2 point) const;  // this window and all round it
    SceneObject* Hit(Vector2 point) const;            // the foremost that takes a touch there

  private:
    // What an object takes on from those above it.
    struct Heritage {
        Matrix Place;
        float Alpha = 1;
        int Window = -1;
        std::int32_t Root = 0;
        std::int32_t Base = 0;
        std::int32_t Panel = 0;
    };
    // Where a layer lies among the others.
    struct Rank {
        std::int32_t Root, Panel, Widget, Layer;
        auto operator<=>(const Rank&) const = default;
    };
    void Add(const SceneObject& object, Heritage heritage);

    std::vector<Layer> _layers;
    std::vector<Window> _windows;
    std::vector<Rank> _order;
};

}  // namespace bingo
