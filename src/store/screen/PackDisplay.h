#pragma once
#include "platform/widgets/Layout.h"
#include "store/screen/PackFace.h"

namespace bingo {

// The place of a pile. It has a clone of its own, so that no popup can take it from another.
class PileDisplay : public Component {
  public:
    void Show(const std::string& poolKey);  // empty: none

  private:
    std::string _poolKey;
    Ref<SceneObject> _pile;
};

// A quantity of one item.
class GrantDisplay : public Component {
  public:
    Ref<Sprite> Icon;
    Ref<Label> Quantity;
    Ref<Label> ItemName;  // these two may be missing
    Ref<PileDisplay> GrantPile;

    void Show(const PackGrant& grant);
};

// Copies a pack's face to its widgets. A template has those that it wants to show; a banner or sticker is a
// label with its picture below it.
class PackDisplay : public Component {
  public:
    Ref<PileDisplay> Pile;
    Ref<GrantDisplay> First, Second;
    Ref<Label> Price, BeforePrice, Worth;
    Ref<SceneObject> PriceCurrency, Before;
    Ref<Label> Banner, Discount, Bonus, Footer;
    Ref<Grid> Goods, Stickers;

    void Show(const PackFace& face, std::function<void()> onChosen = {});
    void Choose();  // for its button

  private:
    std::function<void()> _onChosen;
};

}  // namespace bingo
