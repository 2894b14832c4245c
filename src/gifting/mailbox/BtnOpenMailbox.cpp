#include "app/EventBus.h"
#include "app/Events.h"
#include "gifting/mailbox/PopupSocialMailbox.h"
#include "gifting/service/ServiceGifting.h"
#include "social/invite/SocialPrompts.h"
#include "ui/EverySecond.h"

namespace bingo {

// Keeps the mailbox's button of the map. It lies on the grid of the buttons, which closes the gap while the
// player has no mailbox, and so it is still there when the next player has one.
class BtnOpenMailbox : public Component {
  public:
    Ref<SceneObject> PlaceMailbox, PanelCount, PanelConnect;

    void OpenMailbox() {
        if (BingoService::Gifting->IsAvailable())
            BingoPopup::Show<PopupSocialMailbox>();
    }

    void OnEnabled() override {
        Hear(BingoService::EventBus->Of<OnGiftingUpdated>(), {this, &BtnOpenMailbox::UpdateMailBoxCount});
        EverySecond::Call(Object(), [this] { UpdateMailBoxCount({}); });  // a link is made without a word
    }

  private:
    void UpdateMailBoxCount(const OnGiftingUpdated&) {
        const bool isLinked = IsLinkedWithNetwork();
        const bool hasJustLinked = isLinked && PanelConnect->IsSelfActive();
        PanelConnect->SetActive(!isLinked);
        if (hasJustLinked)  // what his new friends have sent is not counted without that
            BingoService::Gifting->Controller.RefreshAtOnce();
        const int count = BingoService::Gifting->GetUnreadMailCount();
        PanelCount->SetActive(isLinked && count > 0);
        PanelCount->FindChild("LabelCount")->Find<Label>()->Caption = std::to_string(count);
        if (PlaceMailbox->IsSelfActive() == BingoService::Gifting->IsAvailable())
            return;
        PlaceMailbox->SetActive(BingoService::Gifting->IsAvailable());
        Object().Find<Grid>()->Reposition();
    }
};
FIELDS(BtnOpenMailbox, PlaceMailbox, PanelCount, PanelConnect, CALL(OpenMailbox))

}  // namespace bingo
