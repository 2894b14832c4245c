#include "online/request/ServiceRequest.h"

#include <fmt/format.h>

#include "foundation/Guard.h"
#include "foundation/fields/Convert.h"

namespace bingo {
namespace {

// Converts a value to query text: lists are joined by commas, absent values become empty.
std::string ToQueryValue(const TypeEntry& type, const void* value) {
    if (type.Elements && type.Elements->IsAbsent(value))
        return "";
    if (type.Kind != PrimitiveType::List)
        return EscapeUri(ToText(type, value));
    std::string text;
    type.Elements->Visit(value, [&](const void*, const void* element) {
        text += "," + ToQueryValue(type.Elements->ElementType(), element);
    });
    return text.erase(0, 1);
}

// Escapes a value so that it remains a single path segment, whatever the player typed.
std::string ToPathSegment(const std::string& value) {
    return value == ".." ? "%2E%2E" : value == "." ? "%2E" : EscapeUri(value);
}

}  // namespace

void ServiceCall::SetRecord(const TypeEntry& type, const void* record) {
    for (const MemberEntry& field : type.Fields) {
        const std::string token = "{" + field.Name + "}";
        if (Uri.find(token) != Uri.npos)
            UriTokens[token] = ToText(field.ValueType(), field.In(record));
        else if (Method == "GET")
            QueryString += (QueryString.empty() ? "" : "&") + field.Name + "=" +
                           ToQueryValue(field.ValueType(), field.In(record));
    }
    if (Method != "GET")
        WriteJson(type, record, Body);
}

std::string ServiceCall::GetEndpointUrl(const std::string& serverRootUrl) const {
    std::string url = IsExternalCall() ? "" : serverRootUrl;
    std::string_view rest = Uri;
    for (auto start = rest.find('{'); start != rest.npos; start = rest.find('{')) {
        const auto end = rest.find('}', start) + 1;
        url += rest.substr(0, start);
        if (const auto value = UriTokens.find(std::string(rest.substr(start, end - start)));
            value != UriTokens.end())
            url += IsExternalCall() ? value->second : ToPathSegment(value->second);
        rest.remove_prefix(end);
    }
    return url.append(rest);
}

std::string ServiceCall::ToString() const {
    return fmt::format("ServiceRequest<{}, {}>", RequestName, ResponseName);
}

void ServiceCall::Succeed(const void* response, const RequestInfo& info) const {
    for (const SuccessHandler& handler : SuccessHandlers)
        Guard([&] { handler(response, info); });
}

void ServiceCall::Fail(const RequestInfo& failure, std::vector<FailureHandler> lastHandlers) const {
    lastHandlers.insert(lastHandlers.begin(), FailureHandlers.begin(), FailureHandlers.end());
    bool isHandled = false;
    for (const FailureHandler& handler : lastHandlers)
        if (!isHandled)
            Guard([&] { isHandled = handler(failure); });
}

}  // namespace bingo
