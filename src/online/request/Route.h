#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "foundation/fields/Type.h"

namespace bingo {

// Who may call.
enum class Access {
    Open,                // anybody
    Optional,            // anybody, and a session is looked at
    OptionalOrExternal,  // and so is a token of an AuthProvider
    Session,
    SessionOrExternal,
    Admin
};

// What becomes of a call whose answer is lost, or that the game didn't live to hear.
enum class IfLost {
    IsTold,       // he can ask again
    IsSentAgain,  // until it is answered: it brings home what he has earned
    IsTakenBack   // what it has bought comes only in the answer
};

template <std::size_t Size>
struct Literal {
    consteval Literal(const char (&text)[Size]) { std::copy_n(text, Size, Text); }
    char Text[Size];
};

template <Literal HttpMethod, Literal UriPath, class AnswerRecord, Access Who, IfLost Then>
struct RouteTo;

// Says within a request record how it travels:
//
//     struct SendGiftRequest {
//         using Route = Post<"/sendGift", SendGiftResponse>;
//         List<SendGiftDto> gifts;
//     };
//
// Members whose names occur in the path in braces go there. The record of a Post is the body; the other
// members of a Get are the query. A path without a slash in front is an address outside of the services.
template <Literal Path, class Answer, Access Who = Access::Session>
using Get = RouteTo<"GET", Path, Answer, Who, IfLost::IsTold>;
template <Literal Path, class Answer, Access Who = Access::Session, IfLost Then = IfLost::IsTold>
using Post = RouteTo<"POST", Path, Answer, Who, Then>;

// The answer of calls that have none.
struct NoResponse {};

// All routes, for the server.
struct RouteEntry {
    std::string Method;
    std::string Path;
    Access Who;
    IfLost Then;
    TypeGetter Request;
    TypeGetter Answer;
};
std::vector<RouteEntry>& Routes();

template <Literal HttpMethod, Literal UriPath, class AnswerRecord, Access Access, IfLost Lost>
struct RouteTo {
    using Answer = AnswerRecord;
    static constexpr const char* Method = HttpMethod.Text;
    static constexpr const char* Path = UriPath.Text;
    static constexpr auto Who = Access;
    static constexpr auto Then = Lost;

    // The FIELDS line of each request calls it.
    template <class Request>
    static void Register() {
        Routes().push_back({Method, Path, Who, Then, &TypeOf<Request>, &TypeOf<Answer>});
    }
};

}  // namespace bingo
