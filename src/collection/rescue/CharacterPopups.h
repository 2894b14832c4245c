#pragma once
#include "collection/CollectionItemStrip.h"
#include "online/records/BnCommon.h"
#include "ui/Buttons.h"
#include "ui/CharacterAvatar.h"
#include "ui/CharacterDisplay.h"
#include "ui/UIScreen.h"

// The three popups of a rescue, in order of appearance.
namespace bingo {

class ClipPlayer;

// Announces a new character: one to rescue, with the items needed, or one that is already rescued.
class PopupCharacterFound : public Popup {
  public:
    Ref<Label> LabelTitle, LabelSubtitle, LabelName, LabelDogType;
    Ref<CharacterAvatar> Avatar;
    Ref<CollectionItemStrip> GridItems;

    void Init(std::int64_t characterId) { _characterId = characterId; }

  protected:
    void OnPush() override;

  private:
    std::int64_t _characterId = BnItemDefId::CharacterDefault;
};

// Offers the rescue, requests it and reveals the character. The player can't dismiss the offer, since no
// button would show it again. Only after a failure does the back key close the offer.
class PopupCharacterRescue : public Popup {
  public:
    Ref<Label> LabelTitle, LabelSubtitle, LabelReward;
    Ref<SceneObject> PanelReward, PanelCharacter, PanelVfx;
    Ref<SceneObject> ButtonRescue, ButtonShare, ButtonClose;
    Ref<UiButtonSpinner> WaitingSpinner;
    Ref<ClipPlayer> RevealAnim;
    float VfxTimingReveal = 0;  // seconds until RevealAnim and PanelVfx reveal the character

    void Init(std::int64_t characterItemDefId) { _characterItemDefId = characterItemDefId; }
    std::int64_t CharacterItemDefId() const { return _characterItemDefId; }
    void SelectRescue();
    void SelectShare();
    void HandlePosted(bool isPosted);  // unused: SelectShare doesn't wait for the result
    void OnBack() override;

  protected:
    void OnPush() override;
    void OnReturn(UIScreen&) override { PanelVfx->SetActive(false); }

  private:
    static Routine<> Rescue(Ref<PopupCharacterRescue> popup, std::shared_ptr<InteractionBlock> block);
    void ShowState(CharacterState state);

    std::int64_t _characterItemDefId = BnItemDefId::CharacterDefault;
    Ref<CharacterDisplayMaster> _figure;
    bool _isOffering = false;
    bool _hasFailed = false;
};

// Shows what a rescued character brings to a match.
class PopupCharacterRescueDetail : public Popup {
  public:
    Ref<Label> LabelSubtitle, LabelName, LabelDogType, LabelPowerPlayHeading, LabelPowerPlayDetail;
    Ref<CharacterAvatar> Avatar;

    void Init(std::int64_t characterId) { _characterId = characterId; }

  protected:
    void OnPush() override;

  private:
    std::int64_t _characterId = BnItemDefId::CharacterDefault;
};

namespace BingoPopup {

PopupCharacterFound& ShowCharacterFound(std::int64_t characterId);
PopupCharacterRescue& ShowCharacterRescue(std::int64_t characterId);
PopupCharacterRescueDetail& ShowCharacterRescueDetail(std::int64_t characterId);

}  // namespace BingoPopup
}  // namespace bingo
