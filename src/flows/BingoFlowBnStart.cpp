#include "flows/BingoFlowBnStart.h"

#include "app/WorldStateKeys.h"
#include "flows/OnlineLists.h"
#include "online/records/BnStart.h"
#include "player/AwaitedCall.h"
#include "ui/BingoPopup.h"

namespace bingo {

constexpr EntryName<bool> HasStartedKey = "HasStarted";

Routine<> BingoFlowBnStart::Do() {
    BingoService::WorldState->InsertEntry(HasStartedKey, false);
    const AwaitedCall<BnStartResponse> call;
    BingoService::Online->BnStart(CreateStartRequest(), call.OnSuccess(), call.OnFailure());
    const std::optional<BnStartResponse> response = co_await call.Wait();
    Error = call.Error();
    if (!response) {
        // The caller immediately replaces this error with one that has the code.
        BingoPopup::ShowErrorQuit("Warning_Unknown");
        co_return;
    }

    HandleBnStartResponseSuccess(*response);
    BingoService::WorldState->InsertEntry(HasStartedKey, true);
    IsSuccess = true;
}

bool BingoFlowBnStart::HasStarted() {
    return BingoService::WorldState->GetEntry(HasStartedKey, false);
}

}  // namespace bingo
