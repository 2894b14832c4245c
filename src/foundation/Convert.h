#pragma once
#include "foundation/Fields.h"

namespace bingo {

// Text of a single value: CSV cells, XML attributes, members of tree nodes.
bool FromText(const TypeEntry& type, void* value, std::string_view text);  // false leaves the value as it was
void AppendText(const TypeEntry& type, const void* value, std::string& out);
std::string ToText(const TypeEntry& type, const void* value);
template <class T>
std::optional<T> FromText(std::string_view text) {
    T value{};
    return FromText(TypeOf<T>(), &value, text) ? std::optional<T>(std::move(value)) : std::nullopt;
}
template <class T>
std::string ToText(const T& value) {
    return ToText(TypeOf<T>(), &value);
}
bool DateFromText(std::string_view text, Date& date);
std::string DateToText(Date date);  // "2024-02-29T18:30:05.2500000Z"
constexpr int DateLength = 28;
char* WriteDate(Date date, char* at);  // the same without a string; returns its end
std::string_view NameOfEnum(const TypeEntry& type, const void* value);  // throws when it has none

void WriteJson(const TypeEntry& type, const void* value, std::string& out);
void ReadJson(const TypeEntry& type, void* value, std::string_view text);  // throws with the position

template <class T>
std::string ToJson(const T& value) {
    std::string out;
    WriteJson(TypeOf<T>(), &value, out);
    return out;
}
template <class T>
T FromJson(std::string_view text) {
    T value{};
    ReadJson(TypeOf<T>(), &value, text);
    return value;
}

// Rows whose first line holds the names of the members. Throws with the row.
void ReadCsv(const TypeEntry& row, std::string_view text, const std::function<void*()>& addRow);
template <class T>
std::vector<T> FromCsv(std::string_view text) {
    std::vector<T> rows;
    ReadCsv(TypeOf<T>(), text, [&] { return &rows.emplace_back(); });
    return rows;
}

}  // namespace bingo
