#pragma once
#include <deque>
#include <set>

#include "social/faces/TexturePacker.h"

namespace bingo {

class CallHelper;
class ISocialSdk;

// Fetches faces one at a time, and lets all other calls of the game go first.
class AvatarRequestQueue {
  public:
    using OnFace = std::function<void(const std::string& socialId, const Pixels* face)>;  // null: it failed

    AvatarRequestQueue(ISocialSdk& sdk, CallHelper& calls) : _sdk(sdk), _calls(calls) {}

    void Enqueue(std::string socialId, std::string url, OnFace onFace);  // no address: the network is asked
    void Tick();
    void Clear() { _requests.clear(); }  // one that is on its way still calls back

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

// The faces of one list of players. A widget is bound to the cell of a player at once, and shows his face
// when it has arrived there. Before Init nothing is bound.
class AvatarCollection {
  public:
    AvatarCollection(ISocialSdk& sdk, CallHelper& calls) : RequestQueue(sdk, calls) {}

    void Init(const Pixels& unset, const Pixels& anonymous) { TexturePacker.Init(unset, anonymous); }
    void Tick() { RequestQueue.Tick(); }

    void Enqueue(const std::string& socialId, const std::string& url = "");  // each once, until Reset
    void Add(const std::string& key, const Pixels& face);    // of our own: the network is not asked for it
    void Set(const std::string& socialId, Texture& widget);  // anonymous without an id, or without room
    void Unset(Texture& widget) { TexturePacker.SetDefault(widget); }
    static void InitContainer(Texture& widget);  // for a picture of its own: all of it but its rim

    void ClearQueue() { RequestQueue.Clear(); }  // those in it are not asked for again until Reset
    void Reset();

    AvatarRequestQueue RequestQueue;
    AvatarTexturePacker TexturePacker;

  private:
    std::set<std::string> _requestedSet;
};

}  // namespace bingo
