#include "foundation/Convert.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <ranges>
#include <stdexcept>

#include "foundation/StringTools.h"

namespace bingo {
namespace {

// Blanks round it are allowed, and a sign before it.
template <class Number>
bool ParseNumber(std::string_view text, Number& value) {
    if (!text.empty() && (text.front() <= ' ' || text.back() <= ' '))
        text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    Number number{};
    const char* const end = text.data() + text.size();
    const auto result = std::from_chars(text.data(), end, number);
    if (result.ec != std::errc() || result.ptr != end || !std::isfinite(static_cast<double>(number)))
        return false;
    value = number;
    return true;
}

template <class Number>
void AppendNumber(const void* value, std::string& out) {
    const Number number = *static_cast<const Number*>(value);
    char text[32];
    if constexpr (std::integral<Number>) {
        out.append(text, std::to_chars(text, std::end(text), number).ptr);
    } else {
        constexpr int Digits = sizeof(Number) == sizeof(float) ? 7 : 15;
        char* const end = std::to_chars(text, std::end(text), number, std::chars_format::general, Digits).ptr;
        std::replace(text, end, 'e', 'E');
        out.append(text, end);
    }
}

bool ParseBool(std::string_view text, bool& value) {
    if (text != "true" && text != "false") {
        const std::string plain = ToLower(Trim(text));
        return plain != text && ParseBool(plain, value);
    }
    value = text == "true";
    return true;
}

bool ParseEnum(const TypeEntry& type, void* value, std::string_view name) {
    const auto found = std::ranges::find(type.Names, name, &std::pair<std::string, int>::first);
    if (found == type.Names.end())
        return false;
    std::memcpy(value, &found->second, sizeof found->second);
    return true;
}

// "120,40": the fields in their order. The last ones may be missing.
bool ParseRecord(const TypeEntry& type, void* value, std::string_view text) {
    if (type.Parse)
        return type.Parse(value, text);
    for (const MemberEntry& field : type.Fields) {
        const bool isLast = &field == &type.Fields.back();
        const auto comma = isLast ? text.npos : text.find(',');
        if (!FromText(field.ValueType(), field.In(value), text.substr(0, comma)))
            return false;
        if (comma == text.npos)
            return true;
        text.remove_prefix(comma + 1);
    }
    return false;
}

void AppendRecord(const TypeEntry& type, const void* value, std::string& out) {
    for (const MemberEntry& field : type.Fields) {
        if (&field != &type.Fields.front())
            out += ',';
        AppendText(field.ValueType(), field.In(value), out);
    }
}

}  // namespace

bool FromText(const TypeEntry& type, void* value, std::string_view text) {
    switch (type.Kind) {
        case Kind::Bool:
            return ParseBool(text, *static_cast<bool*>(value));
        case Kind::Int8:
            return ParseNumber(text, *static_cast<std::int8_t*>(value));
        case Kind::Int32:
            return ParseNumber(text, *static_cast<std::int32_t*>(value));
        case Kind::Int64:
            return ParseNumber(text, *static_cast<std::int64_t*>(value));
        case Kind::UInt32:
            return ParseNumber(text, *static_cast<std::uint32_t*>(value));
        case Kind::UInt64:
            return ParseNumber(text, *static_cast<std::uint64_t*>(value));
        case Kind::Float:
            return ParseNumber(text, *static_cast<float*>(value));
        case Kind::Double:
            return ParseNumber(text, *static_cast<double*>(value));
        case Kind::String:
            static_cast<std::string*>(value)->assign(text);
            return true;
        case Kind::Text:
            if (type.Parse)
                return type.Parse(value, text);
            static_cast<Text*>(value)->Clear(false);
            static_cast<Text*>(value)->append(text);
            return true;
        case Kind::Date:
            return DateFromText(text, *static_cast<Date*>(value));
        case Kind::Value:
            *static_cast<Value*>(value) = text;
            return true;
        case Kind::Enum:
            return ParseEnum(type, value, text);
        case Kind::Record:
            return ParseRecord(type, value, text);
        case Kind::Nullable:
            if (FromText(type.Elements->ElementType(), type.Elements->Add(value, {}), text))
                return true;
            type.Elements->Clear(value, true);
            return false;
        default:
            return false;
    }
}

void AppendText(const TypeEntry& type, const void* value, std::string& out) {
    switch (type.Kind) {
        case Kind::Bool:
            out += *static_cast<const bool*>(value) ? "true" : "false";
            return;
        case Kind::Int8:
            return AppendNumber<std::int8_t>(value, out);
        case Kind::Int32:
            return AppendNumber<std::int32_t>(value, out);
        case Kind::Int64:
            return AppendNumber<std::int64_t>(value, out);
        case Kind::UInt32:
            return AppendNumber<std::uint32_t>(value, out);
        case Kind::UInt64:
            return AppendNumber<std::uint64_t>(value, out);
        case Kind::Float:
            return AppendNumber<float>(value, out);
        case Kind::Double:
            return AppendNumber<double>(value, out);
        case Kind::String:
        case Kind::Text:
            out += *static_cast<const std::string*>(value);
            return;
        case Kind::Date:
            out += DateToText(*static_cast<const Date*>(value));
            return;
        case Kind::Enum:
            out += NameOfEnum(type, value);
            return;
        case Kind::Record:
            return AppendRecord(type, value, out);
        case Kind::Nullable:
            return type.Elements->Visit(value, [&type, &out](const void*, const void* element) {
                AppendText(type.Elements->ElementType(), element, out);
            });
        case Kind::Value:
            return static_cast<const Value*>(value)->Visit([&out]<class T>(const T& content) {
                if constexpr (!std::same_as<T, std::monostate>)
                    AppendText(TypeOf<T>(), &content, out);
            });
        case Kind::List:
        case Kind::Map:
            return WriteJson(type, value, out);
        default:
            throw std::logic_error("no text form");
    }
}

std::string_view NameOfEnum(const TypeEntry& type, const void* value) {
    int number = 0;
    std::memcpy(&number, value, sizeof number);
    const auto found = std::ranges::find(type.Names, number, &std::pair<std::string, int>::second);
    if (found == type.Names.end())
        throw std::out_of_range(std::to_string(number) + " is no value of an enumeration that begins with " +
                                type.Names.front().first);
    return found->first;
}

std::string DescribeExpected(const TypeEntry& type) {
    switch (type.Kind) {
        case Kind::Bool:
            return "true or false";
        case Kind::Int8:
        case Kind::Int32:
        case Kind::Int64:
        case Kind::UInt32:
        case Kind::UInt64:
            return "a whole number";
        case Kind::Float:
        case Kind::Double:
            return "a number";
        case Kind::Date:
            return "a date";
        case Kind::Enum:
            return fmt::format("one of {}", fmt::join(type.Names | std::views::keys, ", "));
        case Kind::Nullable:
            return DescribeExpected(type.Elements->ElementType());
        default:
            return "a text";
    }
}

std::string ToText(const TypeEntry& type, const void* value) {
    std::string text;
    AppendText(type, value, text);
    return text;
}

}  // namespace bingo
