#include "ui/CharacterDisplay.h"

#include <fmt/format.h>

#include "app/BingoService.h"
#include "app/scene/ServiceArt.h"
#include "online/records/BnMatch.h"
#include "platform/scene/Tweens.h"

namespace bingo {

FIELDS(CharacterDisplay)
FIELDS(CharacterDisplayMaster, PanelCharacters, Plain)

namespace {

void PlayFrom(Tween& tween, float factor, bool isPlaying) {
    tween.SetFactor(factor);
    isPlaying ? tween.PlayForward() : tween.Stop();
}

void SetFigure(CharacterDisplayMaster& figure, std::int64_t characterId, std::int32_t pose, bool isRescued) {
    const ServiceArt& art = *BingoService::Art;
    figure.SetCharacter(characterId, CharacterDisplayMaster::Pose(pose));
    if (isRescued)
        figure.Displayed->SetStyle(art.ShaderColour);
    else
        figure.Displayed->SetStyle(art.ShaderSilhouette, art.ColourCharacterIconLost);
    figure.Displayed->EnableTweens(isRescued);
}

}  // namespace

void CharacterDisplay::SetStyle(Shade shade, std::optional<Colour> tint) {
    const std::vector<Sprite*> parts = Object().FindAllBelow<Sprite>();
    for (std::size_t i = 0; i < parts.size(); ++i) {
        if (i == _colours.size())
            _colours.push_back(parts[i]->Tint);
        parts[i]->Shade = shade;
        parts[i]->Tint = tint.value_or(_colours[i]);
    }
}

void CharacterDisplay::EnableTweens(bool isEnabled) {
    for (Tween* tween : Object().FindAllBelow<Tween>())
        PlayFrom(*tween, 1, isEnabled);
}

// --- Master ---

SceneObject* CharacterDisplayMaster::FindFigure(std::int64_t characterId, Pose pose) const {
    return PanelCharacters->FindChild(
        fmt::format("Character_{}{}", characterId, pose == Pose::Happy ? "_Happy" : ""));
}

void CharacterDisplayMaster::SetCharacter(std::int64_t characterId, Pose pose) {
    SceneObject* wanted = FindFigure(characterId, pose);
    if (!wanted)
        wanted = FindFigure(characterId, Pose::Default);
    if (!wanted) {
        LogWarning(fmt::format("CharacterDisplayMaster has no figure for character {}", characterId));
        wanted = &Plain->Object();
    }
    for (const auto& figure : PanelCharacters->Children())
        figure->SetActive(figure.get() == wanted);
    Displayed = wanted->Find<CharacterDisplay>();
    ItemDefId = characterId;
}

void CharacterDisplayMaster::EnableTweens(bool isEnabled) {
    for (const auto& component : PanelCharacters->Components())
        if (auto* const tween = dynamic_cast<Tween*>(component.get()))
            PlayFrom(*tween, 0, isEnabled);
}

// --- Styles ---

void CharacterDisplayTools::SetContext(std::int64_t characterId, CharacterState state,
                                       CharacterDisplayMaster& figure) {
    const bool isRescued = state == CharacterState::Rescued;
    SetFigure(figure, characterId, isRescued ? BingoService::Art->PoseRescued : BingoService::Art->PoseFound,
              isRescued);
}

void CharacterDisplayTools::SetContextInfo(std::int64_t characterId, CharacterState state,
                                           CharacterDisplayMaster& figure) {
    SetFigure(figure, characterId, BingoService::Art->PoseInfo, state == CharacterState::Rescued);
    figure.Displayed->EnableTweens(false);
}

void CharacterDisplayTools::SetContextWheel(std::int64_t characterId, CharacterState state,
                                            CharacterDisplayMaster& figure) {
    const ServiceArt& art = *BingoService::Art;
    SetFigure(figure, characterId, art.PoseWheel, state == CharacterState::Rescued);
    if (state == CharacterState::Found)
        figure.Displayed->SetStyle(art.ShaderGreyscale, art.ColourCharacterIconFound);
}

}  // namespace bingo
