#pragma once
#include "foundation/Routine.h"
#include "gifting/controller/BingoGiftingController.h"
#include "ui/UIScreen.h"

// The steps of ServiceGifting's flows.
namespace bingo::GiftFlows {

Routine<> WaitForResult(Ref<Popup> popup);  // waits until it closes, then pauses, since another may follow

// Runs the step behind the waiting popup, and ends a moment after that has closed.
Routine<> WhileWaiting(std::string titleKey, Routine<> step);

// These send the controller's queues, slowly enough for the player to read a waiting popup.
Routine<> SendCommands(BingoGiftingController& controller,
                       std::optional<SendCollectIgnoreResponse>* response);
// Shows what was refused. `isSent` becomes true if something was sent and nothing refused.
Routine<> DoBatchSendFromInventory(BingoGiftingController& controller, bool* isSent = nullptr);

// Shows what has been received: a popup for each currency, then one for all collection items. New items
// may allow rescues, which are offered last.
Routine<> PresentReceived(SendCollectIgnoreResponse response);
Routine<> PresentResponseGiftResults(SendCollectIgnoreResponse response);  // shows what couldn't be accepted
std::vector<std::string> GetWarningKeys(const List<GiftResult>& results);  // one for each kind of failure

}  // namespace bingo::GiftFlows
