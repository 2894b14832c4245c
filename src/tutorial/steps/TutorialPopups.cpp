#include "tutorial/steps/TutorialPopups.h"

#include "app/AppStateController.h"
#include "app/BingoService.h"
#include "tutorial/steps/BingoTutorialManager.h"
#include "ui/ScreenManager.h"

namespace bingo {

// The character that looks over a popup. It ducks while the guide speaks up there and would hide it.
class DucksForGuide : public Component {
  public:
    Ref<SceneObject> Head, Paws;

    void OnLateFrame() override {
        const auto& guide = BingoService::Tutorial->PopupDialog;
        const bool isAbove = guide && guide->panelRoot->Object().IsActive() &&
                             guide->panelRoot->Object().WorldPosition().Y > 0;
        const float share = isAbove ? guide->transitionBackground->Factor() : 0;
        Head->Alpha = Paws->Alpha = 1 - share;
        Head->Nudge.Y = -HeadHeight * share;
    }

  private:
    static constexpr float HeadHeight = 120;
};

FIELDS(DucksForGuide, Head, Paws)
FIELDS(BingoTutorialPopup, panelRoot)
FIELDS(BingoTutorialArrowPopup, BASE(BingoTutorialPopup), panelArrowContainer)
FIELDS(BingoTutorialDialogPopup, BASE(BingoTutorialPopup), labelBodyText, spriteBackground,
       transitionBodyText, transitionBackground, Figures, Guide, Face, SmallScale, SmallShift, Arrow)

namespace {

constexpr float NarrowScreen = 1.55f;  // width by height: narrower ones only show the face of the guide

// Returns the bounds in the scene. Those of a widget leave out any glow around it.
Rect GetArea(const SceneObject& object) {
    if (const Widget* const widget = object.Find<Widget>())
        return object.ToWorld().BoundsOf(widget->Bounds());
    std::optional<Rect> bounds;
    AddBounds(object, object.ToWorld(), bounds);
    return bounds.value_or(object.ToWorld().BoundsOf({0, 0, 0, 0}));
}

Rect GetScreenArea(const SceneObject& object) {
    const Vector2 size = object.Owner().Screen->Size();
    return {-size.X / 2, -size.Y / 2, size.X, size.Y};
}

bool Overlap(const Rect& a, const Rect& b) {
    const Rect both = a.United(b);
    return both.Width < a.Width + b.Width && both.Height < a.Height + b.Height;
}

}  // namespace

void BingoTutorialPopup::OnCreated() {
    panelRoot->Object().SetActive(false);
    Initialized = true;
}

void BingoTutorialPopup::SwitchOn() {
    _screenCount = BingoService::Screen->ScreenCount();
    panelRoot->Object().SetActive(true);
}

void BingoTutorialPopup::Hide(bool) {
    panelRoot->Object().SetActive(false);
    Showing = false;
}

void BingoTutorialPopup::OnLateFrame() {
    const int screenCount = BingoService::Screen->ScreenCount();
    _screenCount = std::min(_screenCount, screenCount);
    Object().Alpha = screenCount > _screenCount ? 0 : 1;
}

// --- Arrow ---

void BingoTutorialArrowPopup::Show(SceneObject* anchorTo, Vector2 anchorOffset, float anchorRotation) {
    if (Showing || !anchorTo || !panelArrowContainer)
        return;
    _anchor = anchorTo;
    _offset = anchorOffset;
    _rotation = anchorRotation;
    SwitchOn();
    Showing = true;
    Follow();
}

void BingoTutorialArrowPopup::OnLateFrame() {
    BingoTutorialPopup::OnLateFrame();
    if (Showing)
        Follow();
}

void BingoTutorialArrowPopup::Follow() {
    SceneObject& arrow = panelArrowContainer->Object();
    arrow.SetActive(_anchor && _anchor->IsActive());
    if (!arrow.IsSelfActive())
        return;
    // Returns whether the arrow fits on the screen there.
    const auto placeAt = [&](Vector2 offset, float rotation) {
        arrow.SetWorldPosition(_anchor->WorldPosition());
        arrow.Position = arrow.Position + offset;
        arrow.Rotation = rotation;
        const Rect screen = GetScreenArea(arrow), area = GetArea(arrow);
        return screen.Contains(area.At({0, 0})) && screen.Contains(area.At({1, 1}));
    };
    if (!placeAt(_offset, _rotation) && !placeAt(Vector2() - _offset, _rotation + 180))
        placeAt(_offset, _rotation);
}

bool BingoTutorialArrowPopup::Overlaps(const Rect& area) const {
    return Showing && _anchor && _anchor->IsActive() &&
           (Overlap(area, GetArea(*_anchor)) || Overlap(area, GetArea(panelArrowContainer->Object())));
}

// --- Dialog ---

void BingoTutorialDialogPopup::OnCreated() {
    BingoTutorialPopup::OnCreated();
    _plateY = spriteBackground->Object().Position.Y;
}

// Reopens a dialog that is closing, so that the guide doesn't flicker between two sentences.
void BingoTutorialDialogPopup::Show(const std::string& bodyText, Pivot dialogPosition, float dialogOffset) {
    if (Showing && _isWanted)
        return;
    if (!panelRoot->Object().IsSelfActive())
        transitionBackground->Reset();
    _isWanted = true;
    Showing = false;
    SwitchOn();
    labelBodyText->Caption = bodyText;
    _offset = dialogOffset;
    PlaceAt(dialogPosition);
    transitionBodyText->Stop();
    transitionBodyText->Reset();
    transitionBackground->PlayForward();
}

void BingoTutorialDialogPopup::Hide(bool instant) {
    const bool wasWanted = std::exchange(_isWanted, false);
    if (instant)
        BingoTutorialPopup::Hide(true);
    else if (wasWanted)
        transitionBodyText->PlayReverse();
}

// Shows the words after their plate, and hides them before it.
void BingoTutorialDialogPopup::OnFrame() {
    if (!panelRoot->Object().IsSelfActive() || transitionBackground->IsPlaying() ||
        transitionBodyText->IsPlaying())
        return;
    if (!_isWanted)
        transitionBackground->Factor() > 0 ? transitionBackground->PlayReverse() : Hide(true);
    else if (!std::exchange(Showing, true))
        transitionBodyText->PlayForward();
}

void BingoTutorialDialogPopup::OnLateFrame() {
    BingoTutorialPopup::OnLateFrame();
    if (!panelRoot->Object().IsSelfActive())
        return;
    using enum Pivot;
    for (const Pivot position : {_position, BottomRight, BottomLeft, TopLeft, TopRight, _position}) {
        PlaceAt(position);
        if (!IsInTheWay())
            return;
    }
}

// The guide stands at the side of the screen, with her plate along its edge. At the top she would hide the
// close button of a popup, and in a match the winners and the numbers of a card: there, and on a narrow
// screen, only her face is shown.
void BingoTutorialDialogPopup::PlaceAt(Pivot position) {
    _position = position;
    SceneObject& root = panelRoot->Object();
    const Rect screen = root.Parent()->ToWorld().Inverse().BoundsOf(GetScreenArea(root));
    const Vector2 side = ShareAt(position) - Vector2{0.5f, 0.5f};
    root.Position = {side.X * (screen.Width - panelRoot->Size.X - 2 * _offset),
                     side.Y * (screen.Height - panelRoot->Size.Y - 2 * _offset)};
    const Vector2 mirror{side.X < 0 ? -1.0f : 1.0f, side.Y > 0 ? 1.0f : -1.0f};
    const bool isSmall = side.Y > 0 || AppStateController::IsCurrentState(AppStateName::GamePlay) ||
                         screen.Width < NarrowScreen * screen.Height;
    const float scale = isSmall ? SmallScale : 1;
    Guide->SetActive(!isSmall);
    Face->SetActive(isSmall);
    Figures->Position = isSmall ? Vector2(mirror.X * SmallShift.X, mirror.Y * SmallShift.Y) : Vector2();
    Figures->Scale = {mirror.X * scale, scale};
    labelBodyText->Object().Scale.X = mirror.X;
    spriteBackground->Object().Position.Y = -mirror.Y * _plateY;
}

bool BingoTutorialDialogPopup::IsInTheWay() const {
    return Arrow->Overlaps(GetArea(spriteBackground->Object())) ||
           Arrow->Overlaps(GetArea(Guide->IsSelfActive() ? *Guide : *Face));
}

}  // namespace bingo
