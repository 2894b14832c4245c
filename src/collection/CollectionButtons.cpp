#include "collection/CharacterProgress.h"
#include "collection/CollectionDisplayController.h"
#include "collection/PopupCharacterCollection.h"
#include "ui/BingoPopup.h"

namespace bingo {

// What the buttons of the map open, each behind its HudButtonGate.

class BtnOpenCollectionProfile : public Component {
  public:
    void Open() { BingoPopup::ShowCollection(); }
};
FIELDS(BtnOpenCollectionProfile, CALL(Open))

// The map's own button is BtnOpenCharacterWheel.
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
