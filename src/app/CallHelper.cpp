#include "app/CallHelper.h"

#include <algorithm>

#include "foundation/Clock.h"

namespace bingo {

static void CountBytes(CallStatus& status, const WebResponse& response) {
    status.BytesUploaded = response.BytesUploaded;
    status.BytesDownloaded = response.BytesDownloaded;
}

std::shared_ptr<const CallStatus> CallHelper::Enqueue(WebRequest request, AnswerHandler onAnswer) {
    const auto status = std::make_shared<CallStatus>(CallStatus{.Id = ++_idCurrent});
    ++QueuedCount;
    _async.Enqueue([=, this] { return Run(request, onAnswer, status); });
    return status;
}

Routine<> CallHelper::Run(WebRequest request, AnswerHandler onAnswer, std::shared_ptr<CallStatus> status) {
    --QueuedCount;
    status->IsStarted = true;
    std::shared_ptr<const WebResponse> response;
    Guard([&] { response = _web.Send(std::move(request)); });
    if (!response)
        response =
            std::make_shared<WebResponse>(WebResponse{.IsDone = true, .Error = "It could not be sent"});
    ++DownloadCount;

    // Counted in steps, so that nothing times out because the game was held up.
    const double patience = _patience;
    bool isTimedOut = false;
    for (int steps = 1; !response->IsDone && !isTimedOut; ++steps) {
        co_await NextStep();
        const bool isStuck = !response->IsDone && response->DownloadProgress <= status->ProgressDownload;
        isTimedOut =
            isStuck && steps >= std::max(patience, _patience) * TimeoutSeconds * Clock::StepsPerSecond;
        status->ProgressDownload = response->DownloadProgress;
        status->ProgressUpload = response->UploadProgress;
        status->TimeCurrent += 1.0 / Clock::StepsPerSecond;
        CountBytes(*status, *response);
        if (!isStuck && !response->IsDone)
            _patience = 1;
    }
    if (isTimedOut && _patience == 1)
        _async.Enqueue([this] { return RegainPatience(); });
    if (isTimedOut)
        _patience = std::min(_patience, patience / 4);
    else if (response->Error.empty())
        _patience = 1;

    --DownloadCount;
    BytesUploaded += response->BytesUploaded;
    BytesDownloaded += response->BytesDownloaded;
    CountBytes(*status, *response);
    status->ProgressUpload = status->ProgressDownload = 1;
    status->IsError = isTimedOut || !response->Error.empty();
    status->IsDone = true;
    onAnswer(*response, status->IsError);
}

// Also without an answer, or a server that has come back slow would never be heard again.
Routine<> CallHelper::RegainPatience() {
    for (int steps = 0; _patience < 1 && steps < TimeoutSeconds * Clock::StepsPerSecond; ++steps)
        co_await NextStep();
    _patience = 1;
}

}  // namespace bingo
