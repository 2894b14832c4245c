#include "gifting/screen/GiftRows.h"

#include "gifting/screen/GiftMailboxScreen.h"

namespace bingo {

FIELDS(GiftItemButton, background, text)
FIELDS(GiftItemActionFeedback, labelSuccess, spriteSuccess, labelFailed, spriteFailed)
FIELDS(GiftRow, BASE(RagTagScreen), message, collectButton, feedback)
FIELDS(UIAbstractGiftItem, BASE(GiftRow), avatar, senderName)
FIELDS(UIGiftItem, BASE(UIAbstractGiftItem))
FIELDS(UIGiftBackItem, BASE(UIAbstractGiftItem))
FIELDS(UIGiftRequestItem, BASE(UIAbstractGiftItem))
FIELDS(UIGiftCardItem, BASE(GiftRow), itemImage, title)

void GiftItemActionFeedback::Show(bool success, bool failure) {
    labelSuccess->SetActive(success);
    spriteSuccess->SetActive(success);
    labelFailed->SetActive(failure);
    spriteFailed->SetActive(failure);
}

void GiftRow::Reset() {
    feedback->HideAll();
    collectButton->Object().SetActive(true);
}

void GiftRow::ShowSuccess() {
    collectButton->Object().SetActive(false);
    feedback->Object().SetActive(true);
    feedback->ToggleSuccess();
}

void UIAbstractGiftItem::DeclareTags(RagTagAssembler& tags) {
    tags.Button(UIGiftingTags::COLLECT_GIFT_BUTTON, {this, &UIAbstractGiftItem::Handle_OnCollect});
}

void UIAbstractGiftItem::OnStarted() {
    GiftRow::OnStarted();
    feedback->Object().SetActive(false);
}

void UIAbstractGiftItem::Setup(std::shared_ptr<GiftItem> item, GiftMailboxScreen& screen) {
    Item = std::move(item);
    _screen = &screen;
    senderName->Caption = Item->Sender ? Item->Sender->displayName : Text();
    message->Caption = Item->Gift.message;
}

void UIAbstractGiftItem::Handle_OnCollect() {
    ShowSuccess();
    Queue();
}

void UIGiftItem::Queue() {
    _screen->QueueCollectGift(Item);
}

void UIGiftBackItem::Queue() {
    _screen->QueueCollectAndGiftBack(Item);
}

void UIGiftRequestItem::Queue() {
    _screen->QueueRespondToGiftRequest(Item);
}

void UIGiftCardItem::DeclareTags(RagTagAssembler& tags) {
    tags.Button(UIGiftingTags::COLLECT_GIFT_CARD_BUTTON, {this, &UIGiftCardItem::Handle_OnAcceptGiftCard});
}

}  // namespace bingo
