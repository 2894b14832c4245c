#include "gifting/mailbox/BingoSocialMailItem.h"

#include "app/BingoService.h"
#include "social/faces/AvatarModule.h"
#include "social/people/ServiceSocialUser.h"

namespace bingo {

FIELDS(BingoSocialMailItem, labelTitle, labelMessage, labelButtonContext, buttonContext, spriteIcon,
       buttonSpinner, gridSenders, TextWidth, CALL(OnButtonClick))

void BingoSocialMailItem::ApplyState(State state) {
    ItemState = std::move(state);
    labelTitle->Caption = ItemState->Title;
    labelMessage->Caption = ItemState->Message;
    labelButtonContext->Caption = ItemState->ButtonText;
    spriteIcon->Image = ItemState->SpriteName;
    ShowSenders();
    SetBusy(ItemState->IsBusy);
}

void BingoSocialMailItem::ShowSenders() {
    std::vector<std::string> socialIds;
    if (!ItemState->AvatarId.empty())
        socialIds.push_back(ItemState->AvatarId);
    for (const std::int64_t userId : ItemState->Senders)
        socialIds.push_back(
            BingoService::SocialUser->GetVerifiedFriend(userId).value_or(SocialUser()).FacebookUserId);

    std::size_t shown = 0;
    for (const auto& slot : gridSenders->Object().Children()) {
        slot->SetActive(shown < socialIds.size());
        if (shown < socialIds.size())
            slot->Find<AvatarModule>()->SetUserById(socialIds[shown++]);
    }
    gridSenders->Reposition();
    labelTitle->Size.X = labelMessage->Size.X = TextWidth - float(shown) * gridSenders->Cell.X;
}

void BingoSocialMailItem::SetBusy(bool isBusy) {
    buttonContext->IsClickable = !isBusy;
    labelButtonContext->Object().SetActive(!isBusy);
    buttonSpinner->Show(isBusy);
    if (ItemState)
        ItemState->IsBusy = isBusy;
}

void BingoSocialMailItem::SetAvailable(bool isAvailable) {
    buttonContext->IsClickable = isAvailable;
    buttonContext->Object().SetActive(isAvailable);
}

void BingoSocialMailItem::OnButtonClick() {
    if (const auto handler = ItemState ? ItemState->Handler : nullptr)
        handler(*this);
}

}  // namespace bingo
