#include "main/NetworkTest.h"

#include <fnmatch.h>

#include <algorithm>

#include "online/request/Headers.h"

namespace bingo {
namespace {

std::string GetPath(std::string_view url) {
    url.remove_prefix(std::min(url.find('/', url.find("//") + 2), url.size()));
    return std::string(url.substr(0, url.find('?')));
}

bool Fits(const std::string& pattern, const std::string& path) {
    return ::fnmatch(pattern.c_str(), path.c_str(), 0) == 0;
}

WebResponse Lost(const WebRequest&) {
    return {.IsDone = true, .Error = "The connection was lost"};
}

}  // namespace

NetworkTest::Mishap& NetworkTest::Refuse(std::string path, ApplicationCode code) {
    const int status = int(code) >= 400 && int(code) < 600 ? int(code) : 400;
    return _mishaps.emplace_back(std::move(path), [=](const WebRequest& request) {
        return WebResponse{.IsDone = true,
                           .Status = status,
                           .Headers = {{Headers::XHttpErrorStatus, std::to_string(status)},
                                       {Headers::XCallName, GetHeader(request.Headers, Headers::XCallName)}},
                           .Body = ToJson(FailedRequestResponse{status, int(code), "Refused by the test"})};
    });
}

NetworkTest::Mishap& NetworkTest::LoseRequest(std::string path) {
    return _mishaps.emplace_back(std::move(path), Lost);
}

NetworkTest::Mishap& NetworkTest::LoseResponse(std::string path) {
    return _mishaps.emplace_back(std::move(path), [this](const WebRequest& request) {
        _server(request);
        return Lost(request);
    });
}

NetworkTest::Mishap& NetworkTest::Delay(std::string path, double seconds) {
    return _mishaps.emplace_back(std::move(path), _server, seconds);
}

NetworkTest::Mishap& NetworkTest::Alter(std::string path, std::function<void(std::string&)> change) {
    return _mishaps.emplace_back(std::move(path), [this, change](const WebRequest& request) {
        WebResponse response = _server(request);
        change(response.Body);
        return response;
    });
}

int NetworkTest::Count(const std::string& path) const {
    return int(std::ranges::count_if(Log, [&](const Exchange& sent) { return Fits(path, sent.Path); }));
}

const NetworkTest::Exchange& NetworkTest::Last(const std::string& path) const {
    const auto last =
        std::find_if(Log.rbegin(), Log.rend(), [&](const Exchange& sent) { return Fits(path, sent.Path); });
    if (last == Log.rend())
        throw std::runtime_error("The game has sent nothing to " + path);
    return *last;
}

std::shared_ptr<const WebResponse> NetworkTest::Send(WebRequest request) {
    const std::string path = GetPath(request.Url), name = GetHeader(request.Headers, Headers::XCallName);
    const auto isRetry = [&](const Mishap& it) { return !name.empty() && it.LastLost == name; };
    const auto mishap = std::ranges::find_if(
        _mishaps, [&](const Mishap& it) { return (it.Times > 0 || isRetry(it)) && Fits(it.Path, path); });
    const bool goesWell = mishap == _mishaps.end();
    const WebResponse response = goesWell ? _server(request) : mishap->Respond(request);
    if (!goesWell && isRetry(*mishap)) {
        mishap->LastLost.clear();  // the next retry may get through
        return std::make_shared<WebResponse>(response);
    }
    if (!goesWell) {
        --mishap->Times;
        mishap->LastLost = response.Error.empty() ? "" : name;
    }
    Log.push_back({path, std::move(request), response});
    if (goesWell || mishap->DelaySeconds <= 0)
        return std::make_shared<WebResponse>(response);
    const double due = _clock.FixedTime() + mishap->DelaySeconds;
    return _late.emplace_back(due, std::make_shared<WebResponse>(), response).Awaited;
}

void NetworkTest::Step() {
    const auto isDue = [this](const LateResponse& late) { return late.Due <= _clock.FixedTime(); };
    for (const LateResponse& late : _late)
        if (isDue(late))
            *late.Awaited = late.Response;
    _late.remove_if(isDue);
}

}  // namespace bingo
