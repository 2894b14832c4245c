#pragma once
#include "platform/widgets/Controls.h"
#include "ui/PopupBlocker.h"
#include "ui/UIScreen.h"

namespace bingo {

// Lets the player choose the name by which others know him. The services judge it.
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
