#include "collection/UserInfoDisplay.h"

#include <fmt/format.h>

#include "app/BingoService.h"
#include "foundation/text/StringTools.h"
#include "player/CollectionItems.h"
#include "player/User.h"
#include "social/invite/FriendList.h"
#include "social/people/ServiceSocialUser.h"

namespace bingo {

FIELDS(UserInfoDisplay, ImageAvatar, LabelUserName, LabelUserLevel, Team, LabelRescueCount,
       LabelPowerplayActiveCount, LabelPowerplayPassiveCount, LabelBingoCount)

void UserInfoDisplay::Init() {
    if (LabelBingoCount)
        LabelBingoCount->Object().Parent()->SetActive(false);
    const User& user = *BingoService::User;
    LabelUserName->Caption = Shorten(NameOrGuest(&user), UserNameLengthMax);
    LabelUserLevel->Caption = std::to_string(user.GetProgress());
    BingoService::SocialUser->ShowOwnFace(*ImageAvatar);
    Team->Init(*BingoService::CharacterTeam);

    struct Count {
        int Rescued = 0, Total = 0;
    } active, passive;
    const CollectionItems& characters = *BingoService::CollectionItems;
    for (const ItemDefDto& character : characters.GetCharacterList()) {
        Count& count = characters.HasActivePowerPlay(character.id) ? active : passive;
        count.Rescued += characters.GetCharacterState(character.id) == CharacterState::Rescued;
        ++count.Total;
    }
    if (LabelRescueCount)
        LabelRescueCount->Caption =
            fmt::format("{}/{}", active.Rescued + passive.Rescued, active.Total + passive.Total);
    if (LabelPowerplayActiveCount)
        LabelPowerplayActiveCount->Caption = fmt::format("{} / {}", active.Rescued, active.Total);
    if (LabelPowerplayPassiveCount)
        LabelPowerplayPassiveCount->Caption = fmt::format("{} / {}", passive.Rescued, passive.Total);
}

}  // namespace bingo
