#pragma once
#include "collection/CollectionWindow.h"

namespace bingo {

class CollectionWheelController;
class CollectionWheelInfo;

// The side panel of the collection screen: the player, or the character of the wheel.
class InfoPanelDisplayController : public Component {
  public:
    Ref<UserInfoDisplay> UserInfo;
    Ref<CollectionWheelInfo> WheelInfo;

    void ShowUserInfo();
    void ShowCharacterInfo(std::int64_t characterId);
};

// The collection as a whole screen, with the wheel among its views. BingoPopup below opens it.
class CollectionDisplayController : public CollectionWindow {
  public:
    Ref<InfoPanelDisplayController> InfoPanelDisplay;
    Ref<CollectionWheelController> WheelController;
    Ref<CollectionCharacterSelect> CharacterSpin;

    void Init();  // call at each opening, before showing a view
    void ShowCharacterSelect() override;
    void ShowSpin(std::int64_t characterId) override;
    void ShowCharacterSpin();  // lets the player choose a character to spin for

    void OnCreated() override;

  private:
    void OnViewShown(const UIScreen& view) override;
};

namespace BingoPopup {

CollectionDisplayController& ShowCollection();
CollectionDisplayController& ShowCollectionWheel(std::int64_t characterId);

}  // namespace BingoPopup

}  // namespace bingo
