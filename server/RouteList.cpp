#include "server/RouteList.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

namespace bingo {
namespace {

using Outer = std::vector<const TypeEntry*>;  // what the description is within

std::string DescribeType(const TypeEntry& type, Outer outer = {}) {
    const auto describeElement = [&] { return DescribeType(type.Elements->ElementType(), outer); };
    std::vector<std::string> parts;
    switch (type.Kind) {
        case Kind::Bool:
            return "true or false";
        case Kind::String:
        case Kind::Text:
            return "text";
        case Kind::Date:
            return "date";
        case Kind::Value:
            return "anything";
        case Kind::Enum:
            for (const auto& [name, value] : type.Names)
                parts.push_back(name);
            return fmt::format("{}", fmt::join(parts, "|"));
        case Kind::List:
            return "[" + describeElement() + "]";
        case Kind::Map:
            return "{key: " + describeElement() + "}";
        case Kind::Nullable:
        case Kind::Computed:
            return describeElement();
        case Kind::Record:
            if (std::ranges::find(outer, &type) != outer.end())
                return "{the same}";
            outer.push_back(&type);
            for (const MemberEntry& field : type.Fields)
                parts.push_back(field.Name + ": " + DescribeType(field.ValueType(), outer));
            return fmt::format("{{{}}}", fmt::join(parts, ", "));
        default:
            return "number";
    }
}

}  // namespace

std::string DescribeRoute(const RouteEntry& route) {
    return fmt::format("{} {}\n    {} {}\n    -> {} {}", route.Method, route.Path, route.RequestName,
                       DescribeType(route.Request()), route.AnswerName, DescribeType(route.Answer()));
}

std::string ListRoutes() {
    std::vector<RouteEntry> routes = Routes();
    std::ranges::sort(routes, {}, &RouteEntry::Path);
    std::string text;
    for (const RouteEntry& route : routes)
        text += DescribeRoute(route) + "\n";
    return text;
}

}  // namespace bingo
