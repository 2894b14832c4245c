#pragma once
#include <functional>

#include "foundation/RoutineRunner.h"
#include "platform/system/Resources.h"
#include "platform/system/Web.h"

namespace bingo {

// The progress of a web request.
struct CallStatus {
    int Id = 0;  // from 1, in the order of the requests
    bool IsStarted = false;
    bool IsDone = false;
    bool IsError = false;        // no complete response. An HTTP error status isn't an error here
    float ProgressDownload = 0;  // from 0 to 1
    float ProgressUpload = 0;
    std::int64_t BytesUploaded = 0;
    std::int64_t BytesDownloaded = 0;
    double TimeCurrent = 0;  // seconds since it was sent
};

// All web requests go through here, except those of the stand-in social network. They are sent in the order
// of the calls; several may be pending.
//
// After a time-out, and until any data arrives, requests wait only 8 seconds, so that several don't add up to
// minutes. Every fourth still waits the full time, or a slow server would never be heard again.
//
//     calls.Download<ImageAsset>(url, [](std::shared_ptr<const ImageAsset> image) { … });
class CallHelper {
  public:
    CallHelper(RoutineRunner& async, IWebClient& web) : _async(async), _web(web) {}

    // The handler is called in a later step, even if the request fails.
    using ResponseHandler = std::function<void(const WebResponse& response, bool isError)>;
    std::shared_ptr<const CallStatus> Enqueue(WebRequest request, ResponseHandler onResponse);

    // Calls back with a T(url, bytes), or with null if the file is missing or invalid.
    template <class T>
    void Download(const std::string& url, std::function<void(std::shared_ptr<const T>)> onLoaded) {
        Enqueue({.Url = url}, [url, onLoaded](const WebResponse& response, bool isError) {
            const bool isFile = !isError && response.Status < 400;
            onLoaded(isFile ? Asset(url, response.Body).As<T>() : nullptr);
        });
    }

    int QueuedCount = 0;             // not sent yet
    int DownloadCount = 0;           // sent, but not completed
    std::int64_t BytesUploaded = 0;  // by all completed requests
    std::int64_t BytesDownloaded = 0;
    double TimeoutSeconds = 30;  // without download progress, so a slow upload may time out

  private:
    Routine<> Run(WebRequest request, ResponseHandler onResponse, std::shared_ptr<CallStatus> status);
    double GetTimeout();

    RoutineRunner& _async;
    IWebClient& _web;
    int _idCurrent = 0;
    // True from a time-out until any data arrives.
    bool _hasTimedOut = false;
    int _requestsSinceTimeout = 0;
};

}  // namespace bingo
