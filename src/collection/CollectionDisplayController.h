#pragma once
#include "collection/CollectionWindow.h"

namespace bingo {

class CollectionWheelController;
class CollectionWheelInfo;

// The side panel of the collection screen: the player, or the character for whom the wheel turns.
class InfoPanelDisplayController : public Component {
  public:
    Ref<UserInfoDisplay> UserInfo;
    Ref<CollectionWheelInfo> WheelInfo;

    void ShowUserInfo();
    void ShowCharacterInfo(std::int64_t characterId);
};

// The collection as a whole screen, with the wheel among its views. BingoPopup opens it: see below.
class CollectionDisplayController : public CollectionWindow {
  public:
    Ref<InfoPanelDisplayController> InfoPanelDisplay;
    Ref<CollectionWheelController> WheelController;
    Ref<CollectionCharacterSelect> CharacterSpin;

    void Init();  // at each opening, before one of its views is shown
    void ShowCharacterSelect() override;
    void ShowSpin(std::int64_t characterId) override;
    void ShowCharacterSpin();  // the choice of whom to spin for

    void OnCreated() override;

  private:
    void OnViewShown(const UIScreen& view) override;
};

namespace BingoPopup {

CollectionDisplayController& ShowCollection();
CollectionDisplayController& ShowCollectionWheel(std::int64_t characterId);

}  // namespace BingoPopup

}  // namespace bingo
