#pragma once
#include "ui/CharacterAvatar.h"
#include "ui/Paging.h"
#include "ui/PowerPlayIcon.h"

namespace bingo {

class CharacterTeam;

// A portrait for a team, with the power play as a badge: Parts/TeamAvatar.
class TeamAvatar : public Component {
  public:
    Ref<PowerPlayIcon> IconPowerPlay;  // its parent is the badge
    Ref<Sprite> ImageEmpty;

    CharacterAvatar& Avatar() const { return *Object().Find<CharacterAvatar>(); }
    void ShowMember(std::int64_t characterId, CharacterState state);  // under a lock unless he is rescued
    void ShowEmptySlot(bool isLocked);
};

// The three slots of a team: Parts/TeamRow. A tap on one that can't be changed is refused.
class CharacterTeamController : public Component {
  public:
    List<Ref<TeamAvatar>> Slots;

    void Init(const CharacterTeam& team, std::function<void(int slotIndex)> onSlotSelected = {});
};

// The choice for one slot, among all whose power play the player sets off: Parts/TeamSelection. What he
// chooses is saved at once.
class CharacterTeamSelectionController : public Component {
  public:
    float AvatarScale = 0.43F;
    std::int32_t AvatarsPerPage = 6;
    bool HideLocked = false;  // as of its first showing
    Ref<PagedPanel> Pages;
    Ref<SceneObject> Dots;  // shown where there is more than one page
    Ref<Label> LabelDescription;

    void Init(CharacterTeam& team, int slotIndex);  // the team must last while this is shown

  private:
    void Populate();
    void Refresh();
    void HandleSelected(std::int64_t characterId);
    void ShowDescription(std::int64_t characterId);

    CharacterTeam* _team = nullptr;
    int _slotIndex = 0;
    std::vector<Ref<TeamAvatar>> _avatars;
};

}  // namespace bingo
