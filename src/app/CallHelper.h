#pragma once
#include <functional>

#include "foundation/RoutineRunner.h"
#include "platform/system/Resources.h"
#include "platform/system/Web.h"

namespace bingo {

// How far a web call is.
struct CallStatus {
    int Id = 0;  // from 1, in the order of the calls
    bool IsStarted = false;
    bool IsDone = false;
    bool IsError = false;  // nothing came, or not all of it. A refusal by the server is an answer like others
    float ProgressDownload = 0;  // from 0 to 1
    float ProgressUpload = 0;
    std::int64_t BytesUploaded = 0;
    std::int64_t BytesDownloaded = 0;
    double TimeCurrent = 0;  // its stopwatch: seconds on the wire
};

// Every web call goes through here. They start in the order of the calls, and several may be on the wire at
// once.
//
// After a time-out, and until anything is heard, the next ones wait 8 seconds each. Only each fourth has the
// whole time, or a server that has come back slow would never be heard again.
//
//     calls.Download<ImageAsset>(url, [](std::shared_ptr<const ImageAsset> image) { … });
class CallHelper {
  public:
    CallHelper(RoutineRunner& async, IWebClient& web) : _async(async), _web(web) {}

    // The handler is called once, in a later step, whatever becomes of the call.
    using AnswerHandler = std::function<void(const WebResponse& response, bool isError)>;
    std::shared_ptr<const CallStatus> Enqueue(WebRequest request, AnswerHandler onAnswer);

    // Calls back with a T(url, bytes), or with none when there is no such file or it has a mistake.
    template <class T>
    void Download(const std::string& url, std::function<void(std::shared_ptr<const T>)> onLoaded) {
        Enqueue({.Url = url}, [url, onLoaded](const WebResponse& response, bool isError) {
            const bool isFile = !isError && response.Status < 400;
            onLoaded(isFile ? Asset(url, response.Body).As<T>() : nullptr);
        });
    }

    int QueuedCount = 0;             // waiting for their first step
    int DownloadCount = 0;           // on the wire now
    std::int64_t BytesUploaded = 0;  // by all that are done
    std::int64_t BytesDownloaded = 0;
    double TimeoutSeconds = 30;  // for a call whose download no longer advances

  private:
    Routine<> Run(WebRequest request, AnswerHandler onAnswer, std::shared_ptr<CallStatus> status);
    double GetPatience();

    RoutineRunner& _async;
    IWebClient& _web;
    int _idCurrent = 0;
    bool _isSilent = false;
    int _callsIntoSilence = 0;
};

}  // namespace bingo
