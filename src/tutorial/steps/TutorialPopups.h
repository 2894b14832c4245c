#pragma once
#include "platform/scene/Tweens.h"

namespace bingo {

// A part of a tutorial, drawn above all screens. It isn't a screen itself, and ignores touches. It is hidden
// while the player has another screen open over the one it is about.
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
    int _screenCount = 0;  // the fewest open screens since it was shown
};

// An arrow that points at an object and follows it.
class BingoTutorialArrowPopup : public BingoTutorialPopup {
  public:
    Ref<Widget> panelArrowContainer;  // pivots on the tip, with space for the bobbing

    // Points down at rotation 0. If the arrow fits on the screen only at the other side of the object, it
    // points from there. Does nothing if already shown, or without an anchor.
    void Show(SceneObject* anchorTo, Vector2 anchorOffset, float anchorRotation);
    bool Overlaps(const Rect& area) const;  // whether the arrow or its target overlaps an area of the scene
    void OnLateFrame() override;

  private:
    void Follow();

    Ref<SceneObject> _anchor;
    Vector2 _offset;
    float _rotation = 0;
};

// The guide and her words.
class BingoTutorialDialogPopup : public BingoTutorialPopup {
  public:
    Ref<Label> labelBodyText;
    Ref<Sprite> spriteBackground;
    Ref<Tween> transitionBodyText, transitionBackground;
    Ref<SceneObject> Figures;      // everything that is mirrored on the left
    Ref<SceneObject> Guide, Face;  // the whole guide, and her face for small spaces
    float SmallScale = 1;          // scale of Figures in small spaces, and their shift towards the corner
    Vector2 SmallShift;
    Ref<BingoTutorialArrowPopup> Arrow;

    // dialogOffset is the distance from the edge of the screen. Moves to another corner if the arrow needs
    // the space. Does nothing while another text is shown.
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
    float _plateY = 0;  // Position.Y of the plate in the template
};

}  // namespace bingo
