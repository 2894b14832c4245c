#pragma once
#include "gifting/controller/IGiftingController.h"
#include "gifting/screen/GiftRows.h"
#include "platform/widgets/Layout.h"
#include "platform/widgets/Scrolling.h"

namespace bingo {

// What to send along with a gift back or a reply, by the definition of the gift or request received.
struct GiftingScreenInputData {
    std::map<std::int64_t, Text> Messages;
    std::map<std::int64_t, Text> Meta;
};

// A plain mailbox over either controller, with a row for each gift. Its close button sends the queue, without
// waiting for a response. The game has its own, and no button leads to this one: try `bingo --open gifts`.
class GiftMailboxScreen : public RagTagScreen {
  public:
    using Gift = IGiftingController::Gift;

    Ref<SceneObject> giftItemTemplate, giftRequestItemTemplate, giftBackItemTemplate;
    Ref<Label> noGiftsLabel;
    Ref<ScrollView> scrollView;
    Ref<Grid> grid;

    // Call this after each push. The controller must outlive the screen. A gift that has a row keeps it.
    void InitData(IGiftingController& controller, GiftingScreenInputData inputData);

    void QueueCollectGift(const Gift& gift) { _controller->QueueCollectGift(gift); }
    void CollectGifts(const std::vector<Gift>& gifts);
    void QueueCollectAndGiftBack(const Gift& gift);
    void QueueRespondToGiftRequest(const Gift& gift);

    void Handle_OnClose();
    void Handle_OnCancel();      // empties the queue, even of earlier commands
    void Handle_OnConfirmAll();  // queues all rows except requests already tapped

  protected:
    void DeclareTags(RagTagAssembler& tags) override;
    void OnPush() override { scrollView->ResetPosition(); }

  private:
    using Rows = std::vector<Ref<UIAbstractGiftItem>>;

    void RemoveSentItems();
    void ShowRow(const Gift& gift, Rows& rows, const SceneObject& model);
    std::pair<Text, Text> GetDataForNewGift(std::int64_t giftDefId) const;  // message and meta

    IGiftingController* _controller = nullptr;
    GiftingScreenInputData _inputData;
    Rows _plainRows, _requestRows, _giftBackRows;
};

}  // namespace bingo
