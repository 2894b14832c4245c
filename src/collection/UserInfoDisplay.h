#pragma once
#include "collection/CharacterTeamPanels.h"

namespace bingo {

// The player beside his collection: his name, how far he has come, and his team. Parts/UserInfo.
class UserInfoDisplay : public Component {
  public:
    static constexpr int UserNameLengthMax = 20;

    Ref<Texture> ImageAvatar;
    Ref<Label> LabelUserName, LabelUserLevel;
    Ref<CharacterTeamController> Team;

    // How many are rescued: of all, or of each group. A window has those that it needs.
    Ref<Label> LabelRescueCount, LabelPowerplayActiveCount, LabelPowerplayPassiveCount;
    Ref<Label> LabelBingoCount;  // nobody counts them: a window that has it loses its row

    void Init();
};

}  // namespace bingo
