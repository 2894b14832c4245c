#pragma once
#include "gifting/controller/GiftingInfo.h"
#include "platform/widgets/Widgets.h"
#include "ui/RagTag.h"

namespace bingo {

class GiftMailboxScreen;

// The tags for the buttons of a template.
struct UIGiftingTags {
    static constexpr auto COLLECT_GIFT_BUTTON = "GiftCollectButton",
                          COLLECT_GIFT_CARD_BUTTON = "GiftCardCollectButton",
                          IGNORE_GIFT_BUTTON = "GiftIgnoreButton", SEND_GIFT_BUTTON = "GiftSendButton",
                          SEND_GIFT_REQUEST_REPLY = "SendGiftRequestReply", CANCEL_BUTTON = "CancelButton",
                          CONFIRM_ALL_BUTTON = "ConfirmAllButton", CLOSE_BUTTON = "CloseButton";
};

struct GiftItemButton : Component {
    Ref<Sprite> background;
    Ref<Label> text;
};

// Shown in place of a row's button after a tap.
class GiftItemActionFeedback : public Component {
  public:
    Ref<SceneObject> labelSuccess, spriteSuccess, labelFailed, spriteFailed;

    void HideAll() { Show(false, false); }
    void ToggleSuccess() { Show(true, false); }
    void ToggleFailure() { Show(false, true); }

  private:
    void Show(bool success, bool failure);
};

// A row with one button, which shows success as soon as it is tapped.
class GiftRow : public RagTagScreen {
  public:
    Ref<Label> message;
    Ref<GiftItemButton> collectButton;
    Ref<GiftItemActionFeedback> feedback;

    void Reset();  // to the state before the tap
    void OnStarted() override { feedback->HideAll(); }

  protected:
    void ShowSuccess();
};

// The row of a gift or request. Its button queues a command, but sends nothing.
class UIAbstractGiftItem : public GiftRow {
  public:
    Ref<Sprite> avatar;
    Ref<Label> senderName;
    std::shared_ptr<GiftItem> Item;

    void Setup(std::shared_ptr<GiftItem> item, GiftMailboxScreen& screen);
    void Handle_OnCollect();
    virtual void Queue() = 0;
    void OnStarted() override;

  protected:
    void DeclareTags(RagTagAssembler& tags) override;

    Ref<GiftMailboxScreen> _screen;
};

class UIGiftItem : public UIAbstractGiftItem {
    void Queue() override;
};
class UIGiftBackItem : public UIAbstractGiftItem {
    void Queue() override;
};
class UIGiftRequestItem : public UIAbstractGiftItem {
    void Queue() override;
};

// The row of a gift card, for other programs; GiftMailboxScreen shows none. It queues nothing, and keeps its
// template's texts.
class UIGiftCardItem : public GiftRow {
  public:
    Ref<Sprite> itemImage;
    Ref<Label> title;

    void Handle_OnAcceptGiftCard() { ShowSuccess(); }

  protected:
    void DeclareTags(RagTagAssembler& tags) override;
};

}  // namespace bingo
