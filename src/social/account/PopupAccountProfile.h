#pragma once
#include "platform/widgets/Controls.h"
#include "ui/PopupBlocker.h"
#include "ui/UIScreen.h"

namespace bingo {

// Lets the player choose a display name. The services decide whether it is allowed.
class PopupAccountProfile : public Popup {
  public:
    Ref<TextInput> InputDisplayName;
    Ref<Texture> TextureAvatar;

    void SelectOk();

  protected:
    void OnPush() override;

  private:
    void ShowOutcome(bool isAccepted);

    std::optional<InteractionBlock> _block;
};

namespace BingoPopup {
void ShowProfileIfNameless();
}

}  // namespace bingo
