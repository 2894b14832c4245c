#include "app/CallHelper.h"

#include "foundation/Clock.h"

namespace bingo {

std::shared_ptr<const CallStatus> CallHelper::Enqueue(WebRequest request, AnswerHandler onAnswer) {
    const auto status = std::make_shared<CallStatus>();
    _async.Start([=, this] { return Run(request, onAnswer, status); });
    return status;
}

Routine<> CallHelper::Run(WebRequest request, AnswerHandler onAnswer, std::shared_ptr<CallStatus> status) {
    status->IsStarted = true;
    ++DownloadCount;
    const std::shared_ptr<const WebResponse> response = _web.Send(std::move(request));

    // Counted in steps, so that nothing times out because the game was held up.
    bool isTimedOut = false;
    for (double seconds = Clock::StepSeconds; !response->IsDone && !isTimedOut;
         seconds += Clock::StepSeconds) {
        co_await NextStep();
        const bool isStuck = response->DownloadProgress <= status->ProgressDownload;
        isTimedOut = seconds >= TimeoutSeconds && isStuck && !response->IsDone;
        status->ProgressDownload = response->DownloadProgress;
    }

    --DownloadCount;
    BytesUploaded += response->BytesUploaded;
    BytesDownloaded += response->BytesDownloaded;
    status->ProgressDownload = 1;
    status->IsError = isTimedOut || !response->Error.empty();
    status->IsDone = true;
    onAnswer(*response, status->IsError);
}

}  // namespace bingo
