#include "server/RouteList.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <map>

namespace bingo {
namespace {

std::string DescribeType(const TypeEntry& type) {
    std::vector<std::string> names;
    switch (type.Kind) {
        case PrimitiveType::Bool:
            return "true or false";
        case PrimitiveType::String:
        case PrimitiveType::Text:
            return "text";
        case PrimitiveType::Date:
            return "date";
        case PrimitiveType::Value:
            return "anything";
        case PrimitiveType::Enum:
            for (const auto& [name, value] : type.Names)
                names.push_back(name);
            return fmt::format("{}", fmt::join(names, "|"));
        case PrimitiveType::List:
            return "[" + DescribeType(type.Elements->ElementType()) + "]";
        case PrimitiveType::Map:
            return "{key: " + DescribeType(type.Elements->ElementType()) + "}";
        case PrimitiveType::Nullable:
        case PrimitiveType::Computed:
            return DescribeType(type.Elements->ElementType());
        case PrimitiveType::Record:
            return type.Name;
        default:
            return "number";
    }
}

std::string DescribeRecord(const TypeEntry& type) {
    if (type.Kind != PrimitiveType::Record)
        return DescribeType(type);
    std::vector<std::string> fields;
    for (const MemberEntry& field : type.Fields)
        fields.push_back(field.Name + ": " + DescribeType(field.ValueType()));
    return fmt::format("{} {{{}}}", type.Name, fmt::join(fields, ", "));
}

using Records = std::map<std::string, const TypeEntry*>;

void AddRecordsWithin(const TypeEntry& type, Records& records) {
    for (const MemberEntry& field : type.Fields) {
        const TypeEntry* inner = &field.ValueType();
        while (inner->Elements)
            inner = &inner->Elements->ElementType();
        if (inner->Kind == PrimitiveType::Record && records.emplace(inner->Name, inner).second)
            AddRecordsWithin(*inner, records);
    }
}

}  // namespace

std::string DescribeRoute(const RouteEntry& route) {
    return fmt::format("{} {} takes {} and gives {}", route.Method, route.Path,
                       DescribeRecord(route.Request()), DescribeRecord(route.Response()));
}

std::string ListRoutes() {
    std::vector<RouteEntry> routes = Routes();
    std::ranges::sort(routes, {}, &RouteEntry::Path);
    Records records;
    std::string text;
    for (const RouteEntry& route : routes) {
        text += DescribeRoute(route) + "\n";
        AddRecordsWithin(route.Request(), records);
        AddRecordsWithin(route.Response(), records);
    }
    text += "\nThe records in them:\n";
    for (const auto& [name, type] : records)
        text += DescribeRecord(*type) + "\n";
    return text;
}

}  // namespace bingo
