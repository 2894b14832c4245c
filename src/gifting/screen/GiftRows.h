#pragma once
#include "gifting/controller/GiftingInfo.h"
#include "platform/widgets/Widgets.h"
#include "ui/RagTag.h"

namespace bingo {

class GiftMailboxScreen;

// What a template may tag its buttons with.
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

// Takes the place of a row's button.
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

    void Reset();  // as before the tap
    void OnStarted() override { feedback->HideAll(); }

  protected:
    void ShowSuccess();
};

// A gift or request. Its button only queues.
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

// A gift card, for a host that lists them: the screen doesn't. It queues nothing, and shows what its template
// says.
class UIGiftCardItem : public GiftRow {
  public:
    Ref<Sprite> itemImage;
    Ref<Label> title;

    void Handle_OnAcceptGiftCard() { ShowSuccess(); }

  protected:
    void DeclareTags(RagTagAssembler& tags) override;
};

}  // namespace bingo
