#include "foundation/fields/Convert.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <ranges>
#include <stdexcept>

#include "foundation/text/StringTools.h"
#include "foundation/text/Utf8.h"

namespace bingo {
namespace {

// Calls the action with a 0 of the C++ type for a kind of number.
template <class Action>
auto WithNumber(PrimitiveType kind, const Action& action) {
    switch (kind) {
        case PrimitiveType::Int8:
            return action(std::int8_t());
        case PrimitiveType::Int16:
            return action(std::int16_t());
        case PrimitiveType::Int32:
            return action(std::int32_t());
        case PrimitiveType::Int64:
            return action(std::int64_t());
        case PrimitiveType::UInt8:
            return action(std::uint8_t());
        case PrimitiveType::UInt16:
            return action(std::uint16_t());
        case PrimitiveType::UInt32:
            return action(std::uint32_t());
        case PrimitiveType::UInt64:
            return action(std::uint64_t());
        case PrimitiveType::Float:
            return action(float());
        default:
            return action(double());
    }
}

// Returns whether a number out of range is too near to 0, rather than too large.
bool IsTiny(std::string_view text) {
    long double number = 0;
    const bool fits = std::from_chars(text.data(), text.data() + text.size(), number).ec == std::errc();
    return fits ? std::abs(number) < 1 : text.find('-', 1) != text.npos;
}

// Accepts surrounding blanks and a leading sign.
template <class Number>
bool ParseNumber(std::string_view text, Number& value) {
    if (!text.empty() && (text.front() <= ' ' || text.back() <= ' '))
        text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    Number number{};
    const char* const end = text.data() + text.size();
    const auto result = std::from_chars(text.data(), end, number);
    const bool isZero = result.ec == std::errc::result_out_of_range && IsTiny(text);
    if ((result.ec != std::errc() && !isZero) || result.ptr != end ||
        !std::isfinite(static_cast<double>(number)))
        return false;
    value = number;
    return true;
}

template <class Number>
void AppendNumber(Number number, std::string& out) {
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

bool ParseChar(std::string_view text, char16_t& value) {
    const std::u16string units = ToUtf16(text);
    if (units.size() != 1)
        return false;
    value = units[0];
    return true;
}

bool StringToEnum(const TypeEntry& type, void* value, std::string_view name) {
    const auto found = std::ranges::find(type.Names, name, &std::pair<std::string, int>::first);
    if (found == type.Names.end())
        return false;
    std::memcpy(value, &found->second, sizeof found->second);
    return true;
}

// Reads the fields in order, as in "120,40". The last ones may be missing.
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
    if (type.IsNumber())
        return WithNumber(type.Kind, [&]<class T>(T) { return ParseNumber(text, *static_cast<T*>(value)); });

    switch (type.Kind) {
        case PrimitiveType::Bool:
            return ParseBool(text, *static_cast<bool*>(value));
        case PrimitiveType::Char:
            return ParseChar(text, *static_cast<char16_t*>(value));
        case PrimitiveType::String:
            static_cast<std::string*>(value)->assign(text);
            return true;
        case PrimitiveType::Text:
            if (type.Parse)
                return type.Parse(value, text);
            static_cast<Text*>(value)->Clear(false);
            static_cast<Text*>(value)->append(text);
            return true;
        case PrimitiveType::Date:
            return DateFromText(text, *static_cast<Date*>(value));
        case PrimitiveType::Value:
            *static_cast<Value*>(value) = text;
            return true;
        case PrimitiveType::Enum:
            return StringToEnum(type, value, text);
        case PrimitiveType::Record:
            return ParseRecord(type, value, text);
        case PrimitiveType::Nullable:
            if (FromText(type.Elements->ElementType(), type.Elements->Add(value, {}), text))
                return true;
            type.Elements->Clear(value, true);
            return false;
        default:
            return false;
    }
}

void AppendText(const TypeEntry& type, const void* value, std::string& out) {
    if (type.IsNumber())
        return WithNumber(type.Kind, [&]<class T>(T) { AppendNumber(*static_cast<const T*>(value), out); });

    switch (type.Kind) {
        case PrimitiveType::Bool:
            out += *static_cast<const bool*>(value) ? "true" : "false";
            return;
        case PrimitiveType::Char:
            return AppendCharacter(*static_cast<const char16_t*>(value), out);
        case PrimitiveType::String:
        case PrimitiveType::Text:
            out += *static_cast<const std::string*>(value);
            return;
        case PrimitiveType::Date:
            out += DateToText(*static_cast<const Date*>(value));
            return;
        case PrimitiveType::Enum:
            out += EnumToString(type, value);
            return;
        case PrimitiveType::Record:
            return AppendRecord(type, value, out);
        case PrimitiveType::Nullable:
        case PrimitiveType::Computed:
            return type.Elements->Visit(value, [&type, &out](const void*, const void* element) {
                AppendText(type.Elements->ElementType(), element, out);
            });
        case PrimitiveType::Value:
            return static_cast<const Value*>(value)->Visit([&out]<class T>(const T& content) {
                if constexpr (!std::same_as<T, std::monostate>)
                    AppendText(TypeOf<T>(), &content, out);
            });
        case PrimitiveType::List:
        case PrimitiveType::Map:
            return WriteJson(type, value, out);
        default:
            throw std::logic_error("no text form");
    }
}

std::string_view EnumToString(const TypeEntry& type, const void* value) {
    int number = 0;
    std::memcpy(&number, value, sizeof number);
    const auto names = type.Names | std::views::reverse;  // the last of several names for a number counts
    const auto found = std::ranges::find(names, number, &std::pair<std::string, int>::second);
    if (found == names.end())
        throw std::out_of_range(std::to_string(number) +
                                " isn't a value of the enumeration that begins with " +
                                type.Names.front().first);
    return found->first;
}

std::string DescribeExpected(const TypeEntry& type) {
    switch (type.Kind) {
        case PrimitiveType::Bool:
            return "true or false";
        case PrimitiveType::Char:
            return "one character";
        case PrimitiveType::Float:
        case PrimitiveType::Double:
            return "a number";
        case PrimitiveType::Date:
            return "a date";
        case PrimitiveType::Enum:
            return fmt::format("one of {}", fmt::join(type.Names | std::views::keys, ", "));
        case PrimitiveType::Nullable:
            return DescribeExpected(type.Elements->ElementType());
        default:
            return type.IsNumber() ? "a whole number" : "a text";
    }
}

std::string ToText(const TypeEntry& type, const void* value) {
    std::string text;
    AppendText(type, value, text);
    return text;
}

Text GetDisplayValue(const MemberEntry& member, const void* record) {
    const TypeEntry& type = member.ValueType();
    const void* const value = member.In(record);
    const bool isAbsent = (type.Elements && type.Elements->IsAbsent(value)) ||
                          (type.Kind == PrimitiveType::Text && static_cast<const Text*>(value)->IsAbsent()) ||
                          (type.Kind == PrimitiveType::Value && static_cast<const Value*>(value)->IsNull());
    return isAbsent ? Text() : Text(ToText(type, value));
}

}  // namespace bingo
