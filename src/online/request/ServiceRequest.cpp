#include "online/request/ServiceRequest.h"

#include "foundation/Convert.h"
#include "foundation/Guard.h"

namespace bingo {
namespace {

// As part of an address. A list is joined by commas.
std::string ToUriText(const TypeEntry& type, const void* value) {
    if (type.Kind != Kind::List)
        return EscapeUri(ToText(type, value));
    std::string text;
    type.Elements->Visit(value, [&](const void*, const void* element) {
        text += (text.empty() ? "" : ",") + ToUriText(type.Elements->ElementType(), element);
    });
    return text;
}

bool IsAbsent(const TypeEntry& type, const void* value) {
    if (type.Kind == Kind::Text)
        return static_cast<const Text*>(value)->IsAbsent();
    return type.Elements && type.Elements->IsAbsent(value);
}

}  // namespace

void ServiceCall::SetUriToken(const std::string& name, std::string_view value) {
    const std::string token = "{" + name + "}";
    const auto at = Path.find(token);
    if (at != Path.npos)
        Path.replace(at, token.size(), Path == token ? value : EscapeUri(value));
}

void ServiceCall::SetRecord(const TypeEntry& type, const void* record) {
    for (const MemberEntry& field : type.Fields) {
        const TypeEntry& fieldType = field.ValueType();
        const void* const value = field.In(record);
        if (IsAbsent(fieldType, value))
            continue;
        if (Path.find("{" + field.Name + "}") != Path.npos)
            SetUriToken(field.Name, ToText(fieldType, value));
        else if (Method == "GET")
            QueryString += (QueryString.empty() ? "" : "&") + field.Name + "=" + ToUriText(fieldType, value);
    }
    if (Method != "GET")
        WriteJson(type, record, Body);
}

void ServiceCall::Succeed(const void* answer, const RequestResult& result) const {
    for (const auto& handler : SuccessHandlers)
        Guard([&] { handler(answer, result); });
}

void ServiceCall::Fail(const RequestResult& failure, const std::vector<FailureHandler>& lastHandlers) const {
    bool isHandled = false;
    for (const auto* handlers : {&FailureHandlers, &lastHandlers})
        for (const FailureHandler& handler : *handlers)
            if (!isHandled)
                Guard([&] { isHandled = handler(failure); });
}

}  // namespace bingo
