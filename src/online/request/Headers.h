#pragma once
#include "platform/system/Web.h"

namespace bingo {

// The headers that the services know. Their values carry secrets, and belong in no log.
struct Headers {
    static constexpr auto UserAgent = "User-Agent";
    static constexpr auto AcceptEncoding = "Accept-Encoding";
    static constexpr auto ContentEncoding = "Content-Encoding";
    static constexpr auto ContentType = "Content-Type";
    static constexpr auto LastModified = "Last-Modified";
    static constexpr auto IfModifiedSince = "If-Modified-Since";

    // Each call has a name of at most 64 characters, the same however often it is sent. Services that know
    // names send it back with each answer, and count the call once.
    static constexpr auto XCallName = "X-Call-Name";

    // How many rooms a player has won, of the story or of this event, as his game knows it when it starts the
    // next one; how often he has entered the event that he joins; or how many he has of the thing for the
    // collection that he buys. Services that know this header, and know better, refuse: it may not be what he
    // wants, or have another price.
    static constexpr auto XProgress = "X-Progress";

    // What calls.
    static constexpr auto XClientType = "X-Client-Type";
    static constexpr auto XClientVersion = "X-Client-Version";
    static constexpr auto XHttpDeviceUniqueIdentifier = "X-Device-Unique-Identifier";
    static constexpr auto XChecksum = "X-Checksum";
    static constexpr auto XServerVersion = "X-Server-Version";
    static constexpr auto XHttpMethodOverride = "X-Http-Method-Override";

    // Who calls.
    static constexpr auto XExtAuthProvider = "X-Auth-Provider";
    static constexpr auto XExtAuthUid = "X-Auth-Uid";
    static constexpr auto XExtAuthToken = "X-Auth-Token";
    static constexpr auto XSessionToken = "X-Session-Token";
    static constexpr auto XSessionExpiry = "X-Session-Expiry";
    static constexpr auto XSessionSalt = "X-Session-Salt";
    static constexpr auto XRenewSessionUid = "X-Session-Renew-Uid";
    static constexpr auto XRenewSessionToken = "X-Session-Renew-Token";
    static constexpr auto XAccountSecret = "X-Account-Secret";

    // Whoever mutes errors gets a refusal with status 200, and the real one in a header.
    static constexpr auto XHttpErrorsMute = "X-Http-Errors-Mute";
    static constexpr auto XHttpErrorStatus = "X-Http-Error-Status";
    static constexpr auto XHttpErrorReason = "X-Http-Error-Reason";
    static constexpr auto XHttpErrorDescription = "X-Http-Error-Description";
};

// Empty when there is none.
inline std::string GetHeader(const HeaderMap& headers, std::string_view name) {
    const auto found = headers.find(name);
    return found == headers.end() ? "" : found->second;
}

}  // namespace bingo
