#pragma once
#include "foundation/Log.h"
#include "foundation/fields/Convert.h"
#include "platform/sdk/SocialSdk.h"

namespace bingo {

// Returns the record sent by the social network, or nullopt if the request failed or the response can't be
// read.
template <class T>
std::optional<T> ReadResponse(const SocialResult& result) {
    try {
        return result.IsSuccess() ? std::optional(FromJson<T>(result.RawResult)) : std::nullopt;
    } catch (const std::exception& error) {
        LogWarning(std::string("A response of the social network can't be read: ") + error.what());
        return std::nullopt;
    }
}

}  // namespace bingo
