#include "social/faces/AvatarModule.h"

#include "app/BingoService.h"
#include "foundation/text/StringFormatter.h"
#include "platform/scene/Tweens.h"
#include "player/User.h"
#include "social/people/ServiceSocialUser.h"

namespace bingo {

FIELDS(AvatarModule, ImageAvatar)
FIELDS(AvatarHolder, bingoPatterns, bingoOrderNum, bingoOrderSuffix, timeToAppear, bingoOrderSuffixX1,
       bingoOrderSuffixX2)

void AvatarModule::SetUser(const ISocialUser* user, AvatarCollection* collection) {
    if (user && user->GetZeltaUserId() == BingoService::User->GetZeltaUserId())
        return BingoService::SocialUser->ShowOwnFace(*ImageAvatar);
    SetUserById(user ? user->GetFacebookUserId() : Text(), collection);
}

void AvatarModule::SetUserById(const std::string& socialId, AvatarCollection* collection) {
    ServiceSocialUser& users = *BingoService::SocialUser;
    users.RequestFacebookUserAvatar(collection ? *collection : users.AvatarSocial, socialId, *ImageAvatar,
                                    users.GetProfileAvatarUrlForUser(socialId));
}

void AvatarHolder::OnCreated() {
    Object().Parent()->SetActive(false);
}

void AvatarHolder::ShowAvatar(const ISocialUser& user, int bingoOrder) {
    if (bingoPatterns)
        bingoPatterns->SetActive(false);
    Object().Parent()->SetActive(true);
    ServiceSocialUser::RequestFacebookUserAvatar(BingoService::SocialUser->AvatarSocial,
                                                 user.GetFacebookUserId(), *Object().Find<Texture>());

    bingoOrderNum->Caption = std::to_string(bingoOrder);
    bingoOrderSuffix->Caption = FormatPlacementSuffix(bingoOrder);
    bingoOrderSuffix->Object().Position.X = bingoOrder >= 10 ? bingoOrderSuffixX1 : bingoOrderSuffixX2;
    Object().Alpha = 0;
    StartTween<TweenAlpha>(Object(), timeToAppear, 1);
}

void AvatarHolder::OnAvatarDisappear() {
    Object().Parent()->SetActive(false);
    if (bingoPatterns)
        bingoPatterns->SetActive(true);
}

}  // namespace bingo
