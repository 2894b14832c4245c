#pragma once
#include "match/cheats/Cheats.h"
#include "platform/widgets/Layout.h"

namespace bingo {

// Destroys its object as soon as it is created, so that no player ever sees the cheat panel.
class CheatEnforcement : public Component {
  public:
    void OnCreated() override;
};

// The place in the match where the panel would be built.
class CheatsManager : public CheatEnforcement {
  public:
    std::string PanelTemplate;  // a built-in template
    void BuildPanel();
};

// The panel, with a button for each cheat.
class CheatController : public CheatEnforcement {
  public:
    Ref<SceneObject> ButtonTemplate;
    Ref<bingo::Grid> Grid;
    std::vector<Ref<CheatBase>> Cheats;

    void CreateButtons();
    void TickCheats();
};

// The row of the panel that shows how many of an item the player has.
class CheatInventoryItem : public Component {
  public:
    Ref<TextInput> InputItemId, InputItemQuantity;
    std::int64_t ItemId = 0;
    std::int64_t ItemQuantity = 0;

    void UpdateItem();
    void OnInputItemIdChange();
    void OnInputItemQuantityChange();
    void UpdateQuantity(std::int64_t quantity);
    void UpdateItemId(std::int64_t itemId);
    void UpdateItemValues(std::int64_t itemId, std::int64_t quantity);
    void OnAddOneClick();  // sends "CheatItemAddOne" upwards, which nothing handles
};

}  // namespace bingo
