#pragma once
#include "collection/CharacterTeamPanels.h"

namespace bingo {

// The player's name, progress and team, shown beside the collection: Parts/UserInfo.
class UserInfoDisplay : public Component {
  public:
    static constexpr int UserNameLengthMax = 20;

    Ref<Texture> ImageAvatar;
    Ref<Label> LabelUserName, LabelUserLevel;
    Ref<CharacterTeamController> Team;

    // Numbers of rescued characters, in total or by group. Each window has only the labels that it needs.
    Ref<Label> LabelRescueCount, LabelPowerplayActiveCount, LabelPowerplayPassiveCount;
    Ref<Label> LabelBingoCount;  // no window has it

    void Init();
};

}  // namespace bingo
