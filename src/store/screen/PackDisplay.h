#pragma once
#include "platform/widgets/Layout.h"
#include "store/screen/PackFace.h"

namespace bingo {

// A place for a pile of diamonds or treats. Shows its own clone, which no other popup can take away.
class PileDisplay : public Component {
  public:
    void Show(const std::string& poolKey);  // empty removes the pile

  private:
    std::string _poolKey;
    Ref<SceneObject> _pile;
};

// A quantity of one item.
class GrantDisplay : public Component {
  public:
    Ref<Sprite> Icon;
    Ref<Label> Quantity;
    Ref<Label> ItemName;  // optional, like GrantPile
    Ref<PileDisplay> GrantPile;

    void Show(const PackGrant& grant);
};

// Copies a pack's face to its widgets. A template needs First and Second, and of the others only those that
// it shows. A banner or sticker is a label with its picture as a child.
class PackDisplay : public Component {
  public:
    Ref<PileDisplay> Pile;
    Ref<GrantDisplay> First, Second;
    Ref<Label> Price, BeforePrice, Worth;
    Ref<SceneObject> PriceCurrency, Before;
    Ref<Label> Banner, Discount, Bonus, Footer;
    Ref<Grid> Goods, Stickers;

    void Show(const PackFace& face, std::function<void()> onChosen = {});
    void Choose();  // called by its button

  private:
    std::function<void()> _onChosen;
};

}  // namespace bingo
