#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "foundation/fields/Type.h"

namespace bingo {

// Who may send a request.
enum class Access {
    Open,                // anybody
    Optional,            // anybody; a session is used if present
    OptionalOrExternal,  // anybody; a session or a token of an AuthProvider is used if present
    Session,
    SessionOrExternal,
    Admin
};

// What happens to a call that gets no response. The last two need services that support "X-Call-Name",
// and happen even if the game was closed meanwhile.
enum class IfLost {
    IsReported,  // reported to the caller; the player can retry
    IsRetried,   // retried until accepted or refused, since it reports what was earned or spent
    IsRefunded   // refunded: what it bought was in the lost response
};

template <std::size_t Size>
struct Literal {
    consteval Literal(const char (&text)[Size]) { std::copy_n(text, Size, Text); }
    char Text[Size];
};

template <Literal HttpMethod, Literal UriPath, class ResponseRecord, Access Who, IfLost Then>
struct RouteTo;

// Declares the route of a request record:
//
//     struct IgnoreGiftRequest {
//         using Route = Post<"/ignoreGift", IgnoreGiftResponse>;
//         List<std::int64_t> giftInstanceIds;
//     };
//
// Members named in braces in the path are inserted there. A Post sends the whole record as its body, a Get
// the other members as its query. A path without a leading slash is an address outside the services.
template <Literal Path, class Response, Access Who = Access::Session>
using Get = RouteTo<"GET", Path, Response, Who, IfLost::IsReported>;
template <Literal Path, class Response, Access Who = Access::Session, IfLost Then = IfLost::IsReported>
using Post = RouteTo<"POST", Path, Response, Who, Then>;

// The response of requests that return nothing.
struct NoResponse {};

// A route and the types of its records. The server gets all of them from Routes().
struct RouteEntry {
    std::string Method;
    std::string Path;
    Access Who;
    IfLost Then;
    TypeGetter Request;
    TypeGetter Response;
};
std::vector<RouteEntry>& Routes();

template <Literal HttpMethod, Literal UriPath, class ResponseRecord, Access Access, IfLost Lost>
struct RouteTo {
    using Response = ResponseRecord;
    static constexpr const char* Method = HttpMethod.Text;
    static constexpr const char* Path = UriPath.Text;
    static constexpr auto Who = Access;
    static constexpr auto Then = Lost;

    // Called by the FIELDS line of each request.
    template <class Request>
    static void Register() {
        Routes().push_back({Method, Path, Who, Then, &TypeOf<Request>, &TypeOf<Response>});
    }
};

}  // namespace bingo
