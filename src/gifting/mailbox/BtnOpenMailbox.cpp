#include "app/EventBus.h"
#include "app/Events.h"
#include "gifting/mailbox/PopupSocialMailbox.h"
#include "gifting/service/ServiceGifting.h"
#include "social/invite/SocialPrompts.h"
#include "ui/EverySecond.h"

namespace bingo {

// Shows the map's mailbox button while the player has a mailbox. This component is on the grid of the
// buttons, and so still runs while the button is hidden. The grid then closes the gap.
class BtnOpenMailbox : public Component {
  public:
    Ref<SceneObject> PlaceMailbox, PanelCount, PanelConnect;

    void OpenMailbox() {
        if (BingoService::Gifting->IsAvailable())
            BingoPopup::Show<PopupSocialMailbox>();
    }

    void OnEnabled() override {
        ListenTo(BingoService::EventBus->Of<OnGiftingUpdated>(), {this, &BtnOpenMailbox::UpdateMailBoxCount});
        EverySecond::Call(Object(), [this] { UpdateMailBoxCount({}); });  // linking an account sends no event
    }

  private:
    void UpdateMailBoxCount(const OnGiftingUpdated&) {
        const bool isLinked = IsLinkedWithNetwork();
        const bool hasJustLinked = isLinked && PanelConnect->IsSelfActive();
        PanelConnect->SetActive(!isLinked);
        if (hasJustLinked)  // otherwise the mail of the new friends isn't counted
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
