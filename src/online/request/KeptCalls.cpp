#include "online/request/KeptCalls.h"

#include <algorithm>

#include "app/settings/BingoPreferences.h"
#include "foundation/Log.h"
#include "foundation/fields/Convert.h"
#include "online/request/TamperProofing.h"

namespace bingo {

FIELDS(TakeBackRequest, callName)
FIELDS(KeptCall, Name, Awaited, Account, Method, Path, Query, Body, Since)

namespace {

constexpr auto Key = "KeptCalls";
constexpr std::chrono::days MaxStay(30);  // after that, the services may have forgotten the names

}  // namespace

KeptCall TakeBack(Text callName, Text account, Date now) {
    return {.Name = MakeSecret(),
            .Awaited = callName,
            .Account = std::move(account),
            .Method = TakeBackRequest::Route::Method,
            .Path = TakeBackRequest::Route::Path,
            .Body = ToJson(TakeBackRequest{callName}),
            .Since = now};
}

void KeptCalls::KeepIn(BingoPreferences& preferences) {
    _preferences = &preferences;
    try {
        if (preferences.Has(Key))
            _calls = FromJson<List<KeptCall>>(preferences.Get<Text>(Key));
    } catch (const std::exception& error) {
        LogError(std::string("Can't read the kept calls: ") + error.what());
    }
}

void KeptCalls::Add(KeptCall call) {
    std::erase_if(_calls, [&](const KeptCall& old) { return old.Since + MaxStay < call.Since; });
    _calls.push_back(std::move(call));
    Save();
}

void KeptCalls::Settle(std::string_view answered) {
    if (std::erase_if(_calls, [&](const KeptCall& call) {
            return call.Name == answered || call.Awaited == answered;
        }) > 0)
        Save();
}

bool KeptCalls::Has(std::string_view name) const {
    return std::ranges::any_of(_calls, [&](const KeptCall& call) { return call.Name == name; });
}

std::vector<KeptCall> KeptCalls::Of(std::string_view account, Date now) const {
    std::vector<KeptCall> result;
    for (const KeptCall& call : _calls)
        if (!account.empty() && call.Account == account && now < call.Since + MaxStay)
            result.push_back(call);
    return result;
}

void KeptCalls::Save() const {
    if (!_preferences)
        return;
    if (_calls.empty())
        _preferences->Unset(Key);
    else
        _preferences->Set(Key, ToJson(_calls));
}

}  // namespace bingo
