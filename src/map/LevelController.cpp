#include "map/LevelController.h"

#include <fmt/format.h>

#include "app/AudioDefs.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/scene/ServiceArt.h"
#include "ui/CollectionItemTools.h"

namespace bingo {

FIELDS(LevelController::Look, Icon, Title, Badge, FontSize, Ink, Shadow, BadgeImage, Silhouette)
FIELDS(LevelController, Looks, PanelButton, Breath, LabelTitle, ImageBackground, ImageIcon, Badge,
       ImageCollection, Stars, NextLantern, CALL(SetStateCurrent), CALL(SetStateDisabled))

void LevelController::Setup(std::int64_t roomId, std::int64_t chapterId, const std::string& title,
                            bool isLargeIcon, Callback onClickHandler) {
    RoomId = roomId;
    ChapterId = chapterId;
    CollectionItemDefId = CollectionQuantity = StarQuantity = 0;
    LabelTitle->Caption = title;
    _isLarge = isLargeIcon;
    _onClickHandler = std::move(onClickHandler);
    Settle();
}

void LevelController::SetState(NodeState state) {
    if (std::exchange(_nodeState, state) != state)
        Settle();
}

void LevelController::ShowStars(std::int64_t quantity) {
    StarQuantity = quantity;
    for (std::int64_t index = 0; const Ref<SceneObject>& star : Stars)
        star->SetActive(index++ < quantity);
}

void LevelController::ShowCollectionItem(std::int64_t itemDefId, std::int64_t quantity) {
    CollectionItemDefId = itemDefId;
    CollectionQuantity = quantity;
    ShowLook(_shownState);
}

void LevelController::LandStars(std::int64_t quantityBefore) {
    constexpr float FirstSeconds = 0.5f, ApartSeconds = 0.25f, LandingSeconds = 0.3f;
    const auto first = std::max<std::int64_t>(quantityBefore, 0);
    for (auto index = first; index < std::min(StarQuantity, std::ssize(Stars)); ++index) {
        Stars[index]->Scale = {};
        StartTween<TweenScale>(*Stars[index], LandingSeconds, {1, 1}, Easing::Overshoot,
                               FirstSeconds + ApartSeconds * float(index - first));
    }
}

void LevelController::Kindle() {
    SetStateDisabled();
    Object().Find<ClipPlayer>()->Play("Kindle");
}

bool LevelController::IsAnimating() const {
    return Object().Find<ClipPlayer>()->IsPlaying() ||
           std::ranges::any_of(Stars, [](const Ref<SceneObject>& star) {
               const TweenScale* const landing = star->Find<TweenScale>();
               return star->IsActive() && landing && landing->IsPlaying();
           });
}

void LevelController::OnClick() {
    if (_nodeState == NodeState::Disabled) {
        BingoService::Audio->PlaySfx(AudioDefs::BUTTON_TAP_INVALID);
        return;
    }
    BingoService::Audio->PlaySfx(AudioDefs::BUTTON_PLAY_TAP);
    if (_onClickHandler)
        _onClickHandler(*this);
}

void LevelController::OnDisabled() {
    if (_shownState != _nodeState || PanelButton->Scale != Vector2{1, 1})
        Settle();
}

// Ends the animation of a newly opened room, and shows the current state. Stars go on landing.
void LevelController::Settle() {
    Object().Find<ClipPlayer>()->Stop();
    PanelButton->Scale = {1, 1};
    ShowLook(_nodeState);
    if (NextLantern)
        NextLantern->SetActive(_nodeState == NodeState::Current);
}

void LevelController::ShowLook(NodeState state) {
    constexpr std::size_t StateCount = 3;
    const Look& look = Looks.at(std::size_t(state) + (_isLarge ? StateCount : 0));
    _shownState = state;
    ImageIcon->Image = GetImage(state);
    ImageIcon->Object().Position = look.Icon;
    LabelTitle->Object().Position = look.Title;
    LabelTitle->FontSize = look.FontSize;
    LabelTitle->Tint = look.Ink;
    LabelTitle->Shadow = look.Shadow;

    Badge->Object().SetActive(CollectionItemDefId > 0);
    Badge->Object().Position = look.Badge;
    Badge->Image = look.BadgeImage;
    if (CollectionItemDefId > 0)
        CollectionItemTools::SetContext(
            CollectionItemDefId, CollectionQuantity, *ImageCollection,
            look.Silhouette.value_or(BingoService::Art->ColourCollectionIconMapNone));

    if (state == NodeState::Current)
        return Breath->PlayForward();
    Breath->Stop();
    Breath->Reset();
}

std::string LevelController::GetImage(NodeState state) const {
    const std::string prefix = _isLarge ? "IMG_node_lrg_" : "IMG_node_";
    if (state == NodeState::Complete)
        return fmt::format("{}chapter_{:02}", prefix, ChapterId);
    return prefix + (state == NodeState::Current ? "selected" : "disabled");
}

}  // namespace bingo
