#include "collection/CharacterProgress.h"
#include "collection/CollectionDisplayController.h"
#include "collection/PopupCharacterCollection.h"
#include "ui/BingoPopup.h"

namespace bingo {

// Buttons that open the collection. On the map, the HudButtonGate of the same object calls Open.

class BtnOpenCollectionProfile : public Component {
  public:
    void Open() { BingoPopup::ShowCollection(); }
};
FIELDS(BtnOpenCollectionProfile, CALL(Open))

// Opens the wheel on the collection screen. Unused: the map's BtnOpenCharacterWheel opens it as a popup.
class BtnOpenCollectionWheel : public Component {
  public:
    void Open() { BingoPopup::ShowCollectionWheel(GetLastViewedCharacterId()); }
};
FIELDS(BtnOpenCollectionWheel, CALL(Open))

class BtnOpenCharacterCollection : public Component {
  public:
    void Open() { BingoPopup::Show<PopupCharacterCollection>(&PopupCharacterCollection::Init); }
};
FIELDS(BtnOpenCharacterCollection, CALL(Open))

}  // namespace bingo
