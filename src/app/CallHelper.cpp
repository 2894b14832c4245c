#include "app/CallHelper.h"

#include <algorithm>

#include "foundation/Clock.h"

namespace bingo {

static void CountBytes(CallStatus& status, const WebResponse& response) {
    status.BytesUploaded = response.BytesUploaded;
    status.BytesDownloaded = response.BytesDownloaded;
}

std::shared_ptr<const CallStatus> CallHelper::Enqueue(WebRequest request, ResponseHandler onResponse) {
    const auto status = std::make_shared<CallStatus>(CallStatus{.Id = ++_idCurrent});
    ++QueuedCount;
    _async.Enqueue([=, this] { return Run(request, onResponse, status); });
    return status;
}

Routine<> CallHelper::Run(WebRequest request, ResponseHandler onResponse,
                          std::shared_ptr<CallStatus> status) {
    --QueuedCount;
    status->IsStarted = true;
    request.TimeoutSeconds = std::max(request.TimeoutSeconds, int(TimeoutSeconds));
    std::shared_ptr<const WebResponse> response;
    Guard([&] { response = _web.Send(std::move(request)); });
    if (!response)
        response = std::make_shared<WebResponse>(
            WebResponse{.IsDone = true, .Error = "The request couldn't be sent"});
    ++DownloadCount;

    // Counted in steps, so that a stalled game causes no time-outs.
    const double timeout = GetTimeout();
    bool isTimedOut = false;
    for (int stuckSteps = 1; !response->IsDone && !isTimedOut; ++stuckSteps) {
        co_await NextStep();
        const bool isStuck = !response->IsDone && response->DownloadProgress <= status->ProgressDownload;
        if (!isStuck)
            stuckSteps = 0;
        isTimedOut =
            isStuck && stuckSteps >= (_hasTimedOut ? timeout : TimeoutSeconds) * Clock::StepsPerSecond;
        status->ProgressDownload = response->DownloadProgress;
        status->ProgressUpload = response->UploadProgress;
        status->TimeCurrent += 1.0 / Clock::StepsPerSecond;
        CountBytes(*status, *response);
        if (!isStuck && !response->IsDone)
            _hasTimedOut = false;
    }
    if (isTimedOut) {
        WebResponse late = *response;
        late.Error = "No response in time";
        late.HasTimedOut = true;
        response = std::make_shared<WebResponse>(std::move(late));
    }
    if (response->HasTimedOut || response->Error.empty())
        _hasTimedOut = response->HasTimedOut;

    --DownloadCount;
    BytesUploaded += response->BytesUploaded;
    BytesDownloaded += response->BytesDownloaded;
    CountBytes(*status, *response);
    status->ProgressUpload = status->ProgressDownload = 1;
    status->IsError = !response->Error.empty();
    status->IsDone = true;
    onResponse(*response, status->IsError);
}

double CallHelper::GetTimeout() {
    constexpr double ShortTimeout = 8;
    _requestsSinceTimeout = _hasTimedOut ? _requestsSinceTimeout + 1 : 0;
    return _requestsSinceTimeout % 4 == 0 ? TimeoutSeconds : std::min(ShortTimeout, TimeoutSeconds);
}

}  // namespace bingo
