#include "gifting/screen/GiftMailboxScreen.h"

#include "app/BingoService.h"
#include "app/scene/SceneObjectTools.h"
#include "ui/ScreenManager.h"

namespace bingo {

FIELDS(GiftMailboxScreen, BASE(RagTagScreen), giftItemTemplate, giftRequestItemTemplate, giftBackItemTemplate,
       noGiftsLabel, scrollView, grid)

void GiftMailboxScreen::DeclareTags(RagTagAssembler& tags) {
    tags.Button(UIGiftingTags::CLOSE_BUTTON, {this, &GiftMailboxScreen::Handle_OnClose});
    tags.Button(UIGiftingTags::CANCEL_BUTTON, {this, &GiftMailboxScreen::Handle_OnCancel});
    tags.Button(UIGiftingTags::CONFIRM_ALL_BUTTON, {this, &GiftMailboxScreen::Handle_OnConfirmAll});
}

// --- The rows ---

void GiftMailboxScreen::InitData(IGiftingController& controller, GiftingScreenInputData inputData) {
    _controller = &controller;
    _inputData = std::move(inputData);
    RemoveSentItems();

    const auto& gifts = controller.AllGiftInfo->GiftItems;
    noGiftsLabel->Object().SetActive(gifts.empty());
    scrollView->Object().SetActive(!gifts.empty());
    for (const Gift& gift : gifts.Values()) {
        if (gift->Gift.isRequest)
            ShowRow(gift, _requestRows, *giftRequestItemTemplate);
        else if (gift->GiftBacks.empty())
            ShowRow(gift, _plainRows, *giftItemTemplate);
        else
            ShowRow(gift, _giftBackRows, *giftBackItemTemplate);
    }
    grid->Reposition();
    scrollView->ResetPosition();
}

void GiftMailboxScreen::RemoveSentItems() {
    for (Rows* const rows : {&_plainRows, &_requestRows, &_giftBackRows})
        std::erase_if(*rows, [this](const Ref<UIAbstractGiftItem>& row) {
            if (_controller->AllGiftInfo->GiftItems.ContainsKey(row->Item->Gift.id))
                return false;
            row->Object().SetActive(false);  // otherwise it would keep its cell until the end of the frame
            row->Object().Destroy();
            return true;
        });
}

void GiftMailboxScreen::ShowRow(const Gift& gift, Rows& rows, const SceneObject& model) {
    for (const Ref<UIAbstractGiftItem>& row : rows)
        if (row->Item->Gift.id == gift->Gift.id)
            return row->Reset();

    SceneObject& object = model.CloneInto(grid->Object());
    object.Name = "Gift_" + std::to_string(gift->Gift.id);
    rows.emplace_back(object.Find<UIAbstractGiftItem>())->Setup(gift, *this);
    SceneObjectTools::SetObject(grid->Object(), object);
}

// --- Queueing ---

void GiftMailboxScreen::CollectGifts(const std::vector<Gift>& gifts) {
    for (const Gift& gift : gifts)
        QueueCollectGift(gift);
}

void GiftMailboxScreen::QueueCollectAndGiftBack(const Gift& gift) {
    const auto [message, meta] = GetDataForNewGift(gift->GiftDef.id);
    _controller->QueueCollectAndGiftBack(gift, message, meta);
}

void GiftMailboxScreen::QueueRespondToGiftRequest(const Gift& gift) {
    const auto [message, meta] = GetDataForNewGift(gift->GiftDef.id);
    _controller->QueueRespondToGiftRequest(gift, message, meta);
}

std::pair<Text, Text> GiftMailboxScreen::GetDataForNewGift(std::int64_t giftDefId) const {
    const auto find = [giftDefId](const std::map<std::int64_t, Text>& texts) {
        return texts.contains(giftDefId) ? texts.at(giftDefId) : Text();
    };
    return {find(_inputData.Messages), find(_inputData.Meta)};
}

// --- Closing ---

void GiftMailboxScreen::Handle_OnClose() {
    _controller->ExecutePendingCommands();
    BingoService::Screen->PopScreen<GiftMailboxScreen>();
}

void GiftMailboxScreen::Handle_OnCancel() {
    _controller->ClearPendingCommands();
    BingoService::Screen->PopScreen<GiftMailboxScreen>();
}

void GiftMailboxScreen::Handle_OnConfirmAll() {
    for (const Rows* const rows : {&_plainRows, &_requestRows, &_giftBackRows})
        for (const Ref<UIAbstractGiftItem>& row : *rows)
            row->Queue();
    Handle_OnClose();
}

}  // namespace bingo
