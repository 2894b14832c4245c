#pragma once
#include "platform/scene/Tweens.h"

namespace bingo {

// What a tutorial shows. It lies over all screens, is none of them, and takes no touch. While the player has
// opened another screen over the one that it is about, it keeps out of sight.
class BingoTutorialPopup : public Component {
  public:
    Ref<Widget> panelRoot;
    bool Initialized = false;
    bool Showing = false;

    virtual void Hide(bool instant);
    void OnCreated() override;
    void OnLateFrame() override;

  protected:
    void SwitchOn();

  private:
    int _screenCount = 0;  // when it was shown
};

// Points at an object, and follows it.
class BingoTutorialArrowPopup : public BingoTutorialPopup {
  public:
    Ref<Widget> panelArrowContainer;  // with the tip at its place, and as large as the arrow bobs

    // Unturned it points down. Where it would leave the screen, it comes from the other side. Nothing happens
    // while it shows, or without an anchor.
    void Show(SceneObject* anchorTo, Vector2 anchorOffset, float anchorRotation);
    bool NeedsRoom(const Rect& area) const;  // in the scene: it lies there, or what it points at
    void OnLateFrame() override;

  private:
    void Follow();

    Ref<SceneObject> _anchor;
    Vector2 _offset;
    float _rotation = 0;
};

// The guide and her words. Of a show and a hide, the last one holds.
class BingoTutorialDialogPopup : public BingoTutorialPopup {
  public:
    Ref<Label> labelBodyText;
    Ref<Sprite> spriteBackground;
    Ref<Tween> transitionBodyText, transitionBackground;
    Ref<SceneObject> Figures;      // all that is mirrored on the left
    Ref<SceneObject> Guide, Face;  // she alone, and what is seen of her where there is little room
    float SmallScale = 1;          // of the figures then, which move so far towards their corner
    Vector2 SmallShift;
    Ref<BingoTutorialArrowPopup> Arrow;

    // So far inside that side of the screen, or in another corner while the arrow needs the room. Nothing
    // happens while it is up.
    void Show(const std::string& bodyText, Pivot dialogPosition, float dialogOffset);
    void Hide(bool instant) override;

    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;

  private:
    void PlaceAt(Pivot position);
    bool IsInTheWay() const;

    bool _isWanted = false;
    Pivot _position = Pivot::BottomRight;
    float _offset = 0;
    float _plateY = 0;  // as the template has it
};

}  // namespace bingo
