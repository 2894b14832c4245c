#pragma once
#include "match/cheats/Cheats.h"
#include "platform/widgets/Layout.h"

namespace bingo {

// Takes its object out of the game as soon as that wakes. So no player ever sees the cheat panel.
class CheatEnforcement : public Component {
  public:
    void OnCreated() override;
};

// The place of the panel in the match.
class CheatsManager : public CheatEnforcement {
  public:
    std::string PanelTemplate;  // among those that are built in
    void BuildPanel();
};

// The panel: a button for each cheat that there is.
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
    void OnAddOneClick();  // calls "CheatItemAddOne" above it, which finds the two numbers here
};

}  // namespace bingo
