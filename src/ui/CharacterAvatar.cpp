#include "ui/CharacterAvatar.h"

#include <fmt/format.h>

#include <cmath>

#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/ServiceArt.h"
#include "online/records/BnMatch.h"

namespace bingo {

FIELDS(CharacterAvatarParts, ImageParts)
FIELDS(CharacterAvatarMaster, Plain)
FIELDS(CharacterAvatar, ImageSelected, ImageLocked, ImageBackground, ImageOverlay, Parts, Overlays)

namespace {

using Emotion = CharacterAvatarMaster::Emotion;

void CopyPlace(const SceneObject& from, SceneObject& to) {
    to.Position = from.Position;
    to.Scale = from.Scale;
    to.Rotation = from.Rotation;
}

// The look of a character in one of its states.
struct PortraitStyle {
    std::int32_t Emotion;
    const char* ColourContext;
    Colour Background;  // unless the character has its own
    bingo::Shade Shade;
    Colour Tint;
};

PortraitStyle GetInfoStyle(const ServiceArt& art, CharacterState state) {
    if (state == CharacterState::Lost)
        return {art.EmotionLost, "CC_IL", art.ColourCharacterBackgroundLost, art.ShaderSilhouette,
                art.ColourCharacterIconLost};
    if (state == CharacterState::Found)
        return {art.EmotionFound, "CC_IF", art.ColourCharacterBackgroundFound, art.ShaderGreyscale,
                art.ColourCharacterIconFound};
    return {art.EmotionRescued, "CC_IR", art.ColourCharacterBackgroundRescued, art.ShaderColour,
            art.ColourCharacterIconRescued};
}

}  // namespace

const CharacterAvatarParts* CharacterAvatarMaster::GetCharacterAvatarParts(std::int64_t characterId,
                                                                           Emotion emotion) const {
    const SceneObject* const face = Object().FindDescendant(
        fmt::format("Panel_Character_{}_{}", characterId, emotion == Emotion::Happy ? "Happy" : "Sad"));
    return face ? face->Find<CharacterAvatarParts>() : nullptr;
}

// --- Avatar ---

void CharacterAvatar::SetOnSelected(std::function<void()> onSelected) {
    _onSelected = std::move(onSelected);
    Object().Find<Widget>()->IsTouchable = bool(_onSelected);
}

void CharacterAvatar::OnClick() {
    if (const auto onSelected = _onSelected)  // a copy: the callback may set another one
        onSelected();
}

void CharacterAvatar::SetFace(std::int64_t characterId, Emotion emotion, int depthOffset) {
    SceneObject* const object = BingoService::Pool->TakeObject("CharacterAvatarMaster");
    if (!object)
        return;
    const CharacterAvatarMaster& master = *object->Find<CharacterAvatarMaster>();
    const CharacterAvatarParts* const face = master.GetCharacterAvatarParts(characterId, emotion);
    if (!face)
        LogWarning(fmt::format("CharacterAvatarMaster has no face for character {}", characterId));
    SetPartsLike(face ? *face : *master.Plain, depthOffset);
    BingoService::Pool->ReturnObject(*object);
}

void CharacterAvatar::SetPartsLike(const CharacterAvatarParts& model, int depthOffset) {
    CopyPlace(model.Object(), Parts->Object());
    for (std::size_t i = 0; i < Parts->ImageParts.size(); ++i) {
        Sprite& part = *Parts->ImageParts[i];
        const Sprite* const like = i < model.ImageParts.size() ? model.ImageParts[i].Get() : nullptr;
        part.SetEnabled(like && !like->Image.empty());
        if (!like)
            continue;
        part.Image = like->Image;
        part.Size = like->Size;
        part.Depth = like->Depth + depthOffset;
        part.Shade = like->Shade;
        part.Tint = like->Tint;
        CopyPlace(like->Object(), part.Object());
    }
}

void CharacterAvatar::SetPartsStyle(Shade shade, Colour tint) {
    for (const Ref<Sprite>& part : Parts->ImageParts) {
        part->Shade = shade;
        part->Tint = tint;
    }
}

void CharacterAvatar::SetFacing(Facing facing) {
    float& width = Parts->Object().Scale.X;
    width = std::copysign(width, facing == Facing::Right ? 1.0F : -1.0F);
}

// --- Styles ---

void CharacterAvatarTools::SetContextInfo(std::int64_t characterId, CharacterState state,
                                          CharacterAvatar& avatar, CharacterAvatar::Facing facing,
                                          int depthOffset) {
    const ServiceArt& art = *BingoService::Art;
    const PortraitStyle style = GetInfoStyle(art, state);
    avatar.ItemDefId = characterId;
    avatar.ShowCharacter(true);
    avatar.SetSelected(false);
    avatar.SetLocked(false);
    avatar.SetFace(characterId, Emotion(style.Emotion), depthOffset);
    avatar.SetPartsStyle(style.Shade, style.Tint);
    avatar.SetFacing(facing);
    avatar.SetBackgroundColour(art.GetColorByCharacterId(characterId, style.ColourContext, style.Background));
    avatar.SetOverlay(avatar.Overlays.at(int(state)));
}

void CharacterAvatarTools::SetContextTeamSelection(std::int64_t characterId, CharacterState state,
                                                   CharacterAvatar& avatar, CharacterAvatar::Facing facing) {
    constexpr const char* ColourContexts[] = {"CC_TL", "CC_TF", "CC_TR"};
    const ServiceArt& art = *BingoService::Art;
    const bool isRescued = state == CharacterState::Rescued;
    avatar.ItemDefId = characterId;
    avatar.SetLocked(false);
    avatar.ShowCharacter(isRescued);
    if (isRescued) {
        avatar.SetFace(characterId, Emotion(art.EmotionRescued));
        avatar.SetPartsStyle(art.ShaderColour, art.ColourCharacterIconRescued);
    }
    avatar.SetFacing(facing);
    avatar.SetBackgroundColour(art.GetColorByCharacterId(
        characterId, ColourContexts[int(state)],
        isRescued ? art.ColourCharacterTeamUnlocked : art.ColourCharacterTeamLocked));
    avatar.SetOverlay(art.SpriteOverlayStandard);
}

}  // namespace bingo
