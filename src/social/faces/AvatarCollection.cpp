#include "social/faces/AvatarCollection.h"

#include <fmt/format.h>

#include "app/CallHelper.h"
#include "platform/sdk/SocialSdk.h"
#include "platform/widgets/Widgets.h"
#include "social/network/FriendPages.h"

namespace bingo {

void AvatarRequestQueue::Enqueue(std::string socialId, std::string url, OnFace onFace) {
    _requests.push_back({std::move(socialId), std::move(url), std::move(onFace)});
}

void AvatarRequestQueue::Tick() {
    if (_isBusy || _requests.empty() || _calls.DownloadCount > 0)
        return;
    const Request request = std::move(_requests.front());
    _requests.pop_front();
    if (request.SocialId.empty() || !_sdk.IsInitialized())
        return;

    _isBusy = true;
    if (request.AvatarUrl.empty())
        _sdk.GetGraph(fmt::format("/{0}/picture?width={1}&height={1}", EscapeUri(request.SocialId), FaceSize),
                      [this, request](const SocialResult& result) {
                          Finish(request, result.IsSuccess() ? result.RawResult : "");
                      });
    else
        _calls.Enqueue({.Url = request.AvatarUrl},
                       [this, request](const WebResponse& response, bool isError) {
                           Finish(request, !isError && response.Status < 400 ? response.Body : "");
                       });
}

void AvatarRequestQueue::Finish(const Request& request, std::string_view file) {
    _isBusy = false;
    const std::optional<Pixels> face = ReadPicture(file, FaceSize, FaceSize);
    request.Callback(request.SocialId, face ? &*face : nullptr);
}

void AvatarCollection::Enqueue(const std::string& socialId, const std::string& url) {
    if (socialId.empty() || !_requestedSet.insert(socialId).second)
        return;
    RequestQueue.Enqueue(socialId, url, [this](const std::string& id, const Pixels* face) {
        if (_requestedSet.contains(id))  // false after a Reset
            TexturePacker.Add(id, face);
    });
}

void AvatarCollection::Add(const std::string& key, const Pixels& face) {
    _requestedSet.insert(key);
    TexturePacker.Add(key, &face);
}

// A reused row mustn't keep the face of another player.
void AvatarCollection::Set(const std::string& socialId, Texture& widget) {
    if (!TexturePacker.Set(socialId, widget))
        TexturePacker.SetAnonymous(widget);
}

void AvatarCollection::InitContainer(Texture& widget) {
    widget.Uv = {0.01F, 0.01F, 0.98F, 0.98F};
}

void AvatarCollection::Reset() {
    ClearQueue();
    _requestedSet.clear();
    TexturePacker.Reset();
}

}  // namespace bingo
