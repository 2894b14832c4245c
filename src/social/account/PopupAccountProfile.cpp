#include "social/account/PopupAccountProfile.h"

#include "foundation/text/StringTools.h"
#include "player/ClientManager.h"
#include "player/User.h"
#include "social/people/ServiceSocialUser.h"
#include "ui/BingoPopup.h"

namespace bingo {

FIELDS(PopupAccountProfile, BASE(Popup), InputDisplayName, TextureAvatar, CALL(SelectOk))

void PopupAccountProfile::OnPush() {
    InputDisplayName->SetValue(BingoService::ClientManager->LoginUserDisplayName());
    InputDisplayName->SetSelected(true);
    BingoService::SocialUser->AvatarSocial.Set(BingoService::User->GetFacebookUserId(), *TextureAvatar);
}

void PopupAccountProfile::SelectOk() {
    _block.emplace();
    BingoService::ClientManager->AccountsClient
        .UpdateMe({.displayName = std::string(Trim(InputDisplayName->GetValue()))})
        .WithSuccessHandler([this](const UpdateMeResponse& response) {
            ShowOutcome(response.displayNameChangeResult == DisplayNameResult::SUCCESS);
        })
        .WithFailureHandler([this](const RequestInfo&) {
            _block.reset();
            BingoPopup::ShowError("Warning_Network_Server");
            return false;
        })
        .Execute();
}

void PopupAccountProfile::ShowOutcome(bool isAccepted) {
    _block.reset();
    const auto close = [this] { Close(); };
    if (isAccepted)
        BingoPopup::ShowMessage("Success_Social_DisplayName", "Btn_OK", "Confirm_Title", close, close);
    else
        BingoPopup::ShowError("Warning_Social_DisplayName");
}

void BingoPopup::ShowProfileIfNameless() {
    if (BingoService::ClientManager->LoginUserDisplayName().empty())
        Show<PopupAccountProfile>();
}

}  // namespace bingo
