#pragma once
#include "platform/system/Web.h"

namespace bingo {

// The headers that the services know. Never log their values: some are secrets.
struct Headers {
    static constexpr auto UserAgent = "User-Agent";
    static constexpr auto AcceptEncoding = "Accept-Encoding";
    static constexpr auto ContentEncoding = "Content-Encoding";
    static constexpr auto ContentType = "Content-Type";
    static constexpr auto LastModified = "Last-Modified";
    static constexpr auto IfModifiedSince = "If-Modified-Since";

    // The unique name of a call, of at most 64 characters. It stays the same when the call is sent again.
    // Services that support names echo it in the response, and carry out each call only once, except on open
    // routes.
    static constexpr auto XCallName = "X-Call-Name";

    // What the game believes about the player's progress: the number of rooms won when starting the next one,
    // of entries when joining an event, or of items owned when buying a collection item. Services that
    // support this header refuse if their number differs and the player would get the wrong room, pay
    // another price or buy an item twice.
    static constexpr auto XProgress = "X-Progress";

    // Client and server.
    static constexpr auto XClientType = "X-Client-Type";
    static constexpr auto XClientVersion = "X-Client-Version";
    static constexpr auto XHttpDeviceUniqueIdentifier = "X-Device-Unique-Identifier";
    static constexpr auto XChecksum = "X-Checksum";
    static constexpr auto XServerVersion = "X-Server-Version";
    static constexpr auto XHttpMethodOverride = "X-Http-Method-Override";

    // The user.
    static constexpr auto XExtAuthProvider = "X-Auth-Provider";
    static constexpr auto XExtAuthUid = "X-Auth-Uid";
    static constexpr auto XExtAuthToken = "X-Auth-Token";
    static constexpr auto XSessionToken = "X-Session-Token";
    static constexpr auto XSessionExpiry = "X-Session-Expiry";
    static constexpr auto XSessionSalt = "X-Session-Salt";
    static constexpr auto XRenewSessionUid = "X-Session-Renew-Uid";
    static constexpr auto XRenewSessionToken = "X-Session-Renew-Token";
    static constexpr auto XAccountSecret = "X-Account-Secret";

    // If errors are muted, a refusal has status 200, and these headers have the real one.
    static constexpr auto XHttpErrorsMute = "X-Http-Errors-Mute";
    static constexpr auto XHttpErrorStatus = "X-Http-Error-Status";
    static constexpr auto XHttpErrorReason = "X-Http-Error-Reason";
    static constexpr auto XHttpErrorDescription = "X-Http-Error-Description";
};

// Returns an empty text if the header is absent.
inline std::string GetHeader(const HeaderMap& headers, std::string_view name) {
    const auto found = headers.find(name);
    return found == headers.end() ? "" : found->second;
}

}  // namespace bingo
