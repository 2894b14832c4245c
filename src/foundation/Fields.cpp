#include "foundation/Fields.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <cstring>
#include <stdexcept>

#include "foundation/Convert.h"

namespace bingo {
namespace {

std::string_view Trimmed(std::string_view text) {
    while (text.starts_with(' '))
        text.remove_prefix(1);
    while (text.ends_with(' '))
        text.remove_suffix(1);
    return text;
}

// Takes the first item off "a, b, c".
std::string_view TakeItem(std::string_view& list) {
    const auto comma = std::min(list.find(','), list.size());
    const std::string_view item = Trimmed(list.substr(0, comma));
    list.remove_prefix(std::min(comma + 1, list.size()));
    return item;
}

// Takes the number at its front off the text.
template <class Number>
bool TakeNumber(std::string_view& text, Number& value) {
    const auto result = std::from_chars(text.data(), text.data() + text.size(), value);
    text.remove_prefix(result.ptr - text.data());
    return result.ec == std::errc();
}

// Leaves the value alone unless all of the text is a number.
template <class Number>
bool ParseNumber(std::string_view text, Number& value) {
    Number number{};
    if (!TakeNumber(text, number) || !text.empty())
        return false;
    value = number;
    return true;
}

template <class Number>
std::string NumberToText(Number value, auto... format) {
    char buffer[64];
    return {buffer, std::to_chars(buffer, std::end(buffer), value, format...).ptr};
}

}  // namespace

const MemberEntry* TypeEntry::Find(std::string_view name) const {
    const auto found = std::ranges::find(Fields, name, &MemberEntry::Name);
    return found != Fields.end() ? &*found : nullptr;
}

std::vector<MemberEntry> MakeFields(const void* object, std::string_view names,
                                    std::initializer_list<Member> members) {
    std::vector<MemberEntry> fields;
    std::vector<MemberEntry> inherited;
    std::ptrdiff_t last = -1;
    for (const Member& member : members) {
        const std::string name(TakeItem(names));
        if (!member.Address) {
            const auto start = name.find('(') + 1;  // of "GET(name)"
            fields.push_back({name.substr(start, name.size() - start - 1), member.ValueType, 0});
            continue;
        }

        const auto offset = static_cast<const char*>(member.Address) - static_cast<const char*>(object);
        if (name.starts_with("BASE(")) {
            inherited = member.ValueType().Fields;
            for (MemberEntry& field : inherited)
                field.Offset += offset;
            continue;
        }
        if (offset <= last)
            throw std::logic_error("FIELDS: " + name + " is listed twice or out of order");
        fields.push_back({name, member.ValueType, static_cast<std::size_t>(offset)});
        last = offset;
    }
    fields.insert(fields.end(), inherited.begin(), inherited.end());
    return fields;
}

std::vector<std::pair<std::string, int>> ParseNames(std::string_view list) {
    std::vector<std::pair<std::string, int>> names;
    while (!list.empty()) {
        const std::string_view item = TakeItem(list);
        const auto equals = item.find('=');
        int value = names.empty() ? 0 : names.back().second + 1;
        if (equals != item.npos && !ParseNumber(Trimmed(item.substr(equals + 1)), value))
            throw std::logic_error("ENUM: not a plain number: " + std::string(item));
        names.emplace_back(Trimmed(item.substr(0, equals)), value);
    }
    return names;
}

std::string KeyToText(const std::string& key) {
    return key;
}
std::string KeyToText(std::int64_t key) {
    return NumberToText(key);
}
template <>
std::string KeyFromText(std::string_view text) {
    return std::string(text);
}
template <>
std::int64_t KeyFromText(std::string_view text) {
    std::int64_t key = 0;
    ParseNumber(text, key);
    return key;
}

namespace {

bool EnumFromText(const TypeEntry& type, void* value, std::string_view text) {
    int number = 0;
    const auto found = std::ranges::find(type.Names, text, &std::pair<std::string, int>::first);
    if (found != type.Names.end())
        number = found->second;
    else if (!ParseNumber(text, number))
        return false;
    std::memcpy(value, &number, sizeof number);
    return true;
}

std::string EnumToText(const TypeEntry& type, const void* value) {
    int number = 0;
    std::memcpy(&number, value, sizeof number);
    const auto found = std::ranges::find(type.Names, number, &std::pair<std::string, int>::second);
    return found != type.Names.end() ? found->first : NumberToText(number);
}

// "120,40": the fields in their order; the last ones may be missing.
bool RecordFromText(const TypeEntry& type, void* value, std::string_view text) {
    for (const MemberEntry& field : type.Fields) {
        if (!FromText(field.ValueType(), field.In(value), TakeItem(text)))
            return false;
        if (text.empty())
            return true;
    }
    return false;
}

}  // namespace

bool FromText(const TypeEntry& type, void* value, std::string_view text) {
    switch (type.Kind) {
        case Kind::Bool:
            *static_cast<bool*>(value) = text == "true" || text == "1";
            return true;
        case Kind::Int32:
            return ParseNumber(text, *static_cast<std::int32_t*>(value));
        case Kind::Int64:
            return ParseNumber(text, *static_cast<std::int64_t*>(value));
        case Kind::Float:
            return ParseNumber(text, *static_cast<float*>(value));
        case Kind::Double:
            return ParseNumber(text, *static_cast<double*>(value));
        case Kind::String:
            static_cast<std::string*>(value)->assign(text);
            return true;
        case Kind::Text:
            static_cast<Text*>(value)->Clear(false);
            static_cast<Text*>(value)->append(text);
            return true;
        case Kind::Date:
            return DateFromText(text, *static_cast<Date*>(value));
        case Kind::Enum:
            return EnumFromText(type, value, text);
        case Kind::Record:
            return RecordFromText(type, value, text);
        case Kind::Nullable:
            return FromText(type.Elements->ElementType(), type.Elements->Add(value, {}), text);
        default:
            return false;
    }
}

std::string ToText(const TypeEntry& type, const void* value) {
    switch (type.Kind) {
        case Kind::Bool:
            return *static_cast<const bool*>(value) ? "true" : "false";
        case Kind::Int32:
            return NumberToText(*static_cast<const std::int32_t*>(value));
        case Kind::Int64:
            return NumberToText(*static_cast<const std::int64_t*>(value));
        case Kind::Float:
            return NumberToText(*static_cast<const float*>(value), std::chars_format::general, 7);
        case Kind::Double:
            return NumberToText(*static_cast<const double*>(value), std::chars_format::general, 15);
        case Kind::String:
        case Kind::Text:
            return *static_cast<const std::string*>(value);
        case Kind::Date:
            return DateToText(*static_cast<const Date*>(value));
        case Kind::Enum:
            return EnumToText(type, value);
        default:
            throw std::logic_error("no text form");
    }
}

namespace {
using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
constexpr std::chrono::sys_days Origin{std::chrono::year(1) / 1 / 1};
}  // namespace

std::string DateToText(Date date) {
    const auto days = std::chrono::floor<std::chrono::days>(Ticks(date.Ticks));
    const std::chrono::year_month_day day(Origin + days);
    const std::chrono::hh_mm_ss time(Ticks(date.Ticks) - days);
    char buffer[80];
    std::snprintf(buffer, sizeof buffer, "%04d-%02u-%02uT%02d:%02d:%02d.%07dZ", int(day.year()),
                  unsigned(day.month()), unsigned(day.day()), int(time.hours().count()),
                  int(time.minutes().count()), int(time.seconds().count()), int(time.subseconds().count()));
    return buffer;
}

// "2024-02-29" or "2024-02-29T18:30:05.25Z"
bool DateFromText(std::string_view text, Date& date) {
    unsigned parts[6] = {};
    for (unsigned& part : parts) {
        if (!TakeNumber(text, part))
            return false;
        if (text.empty() || std::string_view("-T:").find(text.front()) == std::string_view::npos)
            break;
        text.remove_prefix(1);
    }
    const auto [year, month, day, hour, minute, second] = parts;
    const std::chrono::year_month_day calendarDay{std::chrono::year(int(year)), std::chrono::month(month),
                                                  std::chrono::day(day)};
    if (!calendarDay.ok() || hour > 23 || minute > 59 || second > 59)
        return false;

    double fraction = 0;  // of the last second
    if (text.starts_with('.'))
        std::from_chars(text.data(), text.data() + text.size(), fraction, std::chars_format::fixed);

    const Ticks ticks = std::chrono::sys_days(calendarDay) - Origin + std::chrono::hours(hour) +
                        std::chrono::minutes(minute) + std::chrono::seconds(second) +
                        Ticks(std::llround(fraction * Ticks::period::den));
    date.Ticks = ticks.count();
    return true;
}

}  // namespace bingo
