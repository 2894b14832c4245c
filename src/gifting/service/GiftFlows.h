#pragma once
#include "foundation/Routine.h"
#include "gifting/controller/BingoGiftingController.h"
#include "ui/UIScreen.h"

// The steps of which the flows of ServiceGifting are made.
namespace bingo::GiftFlows {

Routine<> WaitForResult(Ref<Popup> popup);  // until it is closed; several may follow, so the pause is short

// Runs the step under the waiting popup, and ends a moment after that has gone.
Routine<> WhileWaiting(std::string titleKey, Routine<> step);

// These send what the controller has queued, and take long enough for a waiting popup to be read.
Routine<> SendCommands(BingoGiftingController& controller, std::optional<SendCollectIgnoreResponse>* answer);
// Tells what was refused; isSent is whether nothing was.
Routine<> DoBatchSendFromInventory(BingoGiftingController& controller, bool* isSent = nullptr);

// What the answer has brought: a popup for each currency, one for all items, and the rescues that they allow.
Routine<> PresentReceived(SendCollectIgnoreResponse answer);
Routine<> PresentResponseGiftResults(SendCollectIgnoreResponse answer);    // what was refused
std::vector<std::string> GetWarningKeys(const List<GiftResult>& results);  // one for each kind of failure

}  // namespace bingo::GiftFlows
