#include "app/CallHelper.h"

#include "app/BingoService.h"
#include "app/CallEvents.h"
#include "app/EventBus.h"
#include "foundation/Clock.h"

namespace bingo {

std::shared_ptr<const CallStatus> CallHelper::Enqueue(WebRequest request, AnswerHandler onAnswer) {
    const auto status = std::make_shared<CallStatus>();
    _async.Enqueue([=, this] { return Run(request, onAnswer, status); });
    return status;
}

Routine<> CallHelper::Run(WebRequest request, AnswerHandler onAnswer, std::shared_ptr<CallStatus> status) {
    status->IsStarted = true;
    std::shared_ptr<const WebResponse> response;
    Guard([&] { response = _web.Send(std::move(request)); });
    if (!response)
        response =
            std::make_shared<WebResponse>(WebResponse{.IsDone = true, .Error = "It could not be sent"});
    ++DownloadCount;

    // Counted in steps, so that nothing times out because the game was held up.
    bool isTimedOut = false;
    for (int steps = 1; !response->IsDone && !isTimedOut; ++steps) {
        co_await NextStep();
        const bool isStuck = !response->IsDone && response->DownloadProgress <= status->ProgressDownload;
        isTimedOut = isStuck && steps >= TimeoutSeconds * Clock::StepsPerSecond;
        status->ProgressDownload = response->DownloadProgress;
    }

    --DownloadCount;
    BytesUploaded += response->BytesUploaded;
    BytesDownloaded += response->BytesDownloaded;
    status->ProgressDownload = 1;
    status->IsError = isTimedOut || !response->Error.empty();
    status->IsDone = true;
    if (isTimedOut && BingoService::EventBus)
        BingoService::EventBus->Send(OnCallTimedOut());
    onAnswer(*response, status->IsError);
}

}  // namespace bingo
