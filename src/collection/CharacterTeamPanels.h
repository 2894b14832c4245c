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
    void ShowMember(std::int64_t characterId, CharacterState state);  // with a lock unless rescued
    void ShowEmptySlot(bool isLocked);
};

// The three slots of a team: Parts/TeamRow. A tap on a slot that can't be changed is refused.
class CharacterTeamController : public Component {
  public:
    List<Ref<TeamAvatar>> Slots;

    void Init(const CharacterTeam& team, std::function<void(int slotIndex)> onSlotSelected = {});
};

// The choice of a character for one slot, among those with an active power play: Parts/TeamSelection. Each
// choice is saved at once.
class CharacterTeamSelectionController : public Component {
  public:
    float AvatarScale = 0.43F;
    std::int32_t AvatarsPerPage = 6;
    bool HideLocked = false;  // leaves out characters not rescued when the view first opens
    Ref<PagedPanel> Pages;
    Ref<SceneObject> Dots;  // shown if there is more than one page
    Ref<Label> LabelDescription;

    void Init(CharacterTeam& team, int slotIndex);  // the team must outlive this view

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
