#pragma once
#include <deque>
#include <set>

#include "social/faces/TexturePacker.h"

namespace bingo {

class CallHelper;
class ISocialSdk;

// Fetches faces one at a time, and starts only while the CallHelper has no request under way. Drops requests,
// without a callback, until the SDK is initialised.
class AvatarRequestQueue {
  public:
    using OnFace = std::function<void(const std::string& socialId, const Pixels* face)>;  // null on failure

    AvatarRequestQueue(ISocialSdk& sdk, CallHelper& calls) : _sdk(sdk), _calls(calls) {}

    void Enqueue(std::string socialId, std::string url, OnFace onFace);  // without a url, asks the SDK
    void Tick();
    void Clear() { _requests.clear(); }  // a request already sent still calls back

  private:
    struct Request {
        std::string SocialId;
        std::string AvatarUrl;
        OnFace Callback;
    };
    void Finish(const Request& request, std::string_view file);

    ISocialSdk& _sdk;
    CallHelper& _calls;
    std::deque<Request> _requests;
    bool _isBusy = false;
};

// The faces of a group of players. A widget is bound to the player's cell in the atlas at once, and shows
// the face when it has arrived there. Nothing is bound before Init.
class AvatarCollection {
  public:
    AvatarCollection(ISocialSdk& sdk, CallHelper& calls) : RequestQueue(sdk, calls) {}

    void Init(const Pixels& unset, const Pixels& anonymous) { TexturePacker.Init(unset, anonymous); }
    void Tick() { RequestQueue.Tick(); }

    void Enqueue(const std::string& socialId, const std::string& url = "");  // each id only once until Reset
    void Add(const std::string& key, const Pixels& face);    // for the game's own faces, which aren't fetched
    void Set(const std::string& socialId, Texture& widget);  // anonymous without an id or a free cell
    void Unset(Texture& widget) { TexturePacker.SetDefault(widget); }
    static void InitContainer(Texture& widget);  // crops the edge of a picture that isn't in the atlas

    void ClearQueue() { RequestQueue.Clear(); }  // faces dropped here aren't requested again until Reset
    void Reset();

    AvatarRequestQueue RequestQueue;
    AvatarTexturePacker TexturePacker;

  private:
    std::set<std::string> _requestedSet;
};

}  // namespace bingo
