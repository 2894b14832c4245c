#pragma once
#include "foundation/fields/Fields.h"

namespace bingo {

// JSON as the services speak it. Reading is strict, and throws with the position of a mistake.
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

// The text of a single value: cells of tables, attributes of templates, members of tree nodes.
template <class T>
std::string ToText(const T& value) {
    return ToText(TypeOf<T>(), &value);
}
template <class T>
std::optional<T> FromText(std::string_view text) {
    T value{};
    return FromText(TypeOf<T>(), &value, text) ? std::optional<T>(std::move(value)) : std::nullopt;
}

// Where the records of a table begin. The row before them names their members.
struct CsvLayout {
    std::string File = "CSV";  // for messages
    std::size_t OffsetColumn = 0;
    std::size_t OffsetRow = 1;
};

// A record for each row. Throws with file, row and column when there is no such member or a cell doesn't fit
// it. An empty cell leaves all but a text or a bool as it is, \N is no value (absent, or 0), and of a bool
// only 0 is false. A row of another length than the names is left out.
template <class T>
std::vector<T> FromCsv(std::string_view text, const CsvLayout& layout = {}) {
    std::vector<T> records;
    ReadCsv(TypeOf<T>(), text, layout, [&] { return &records.emplace_back(); });
    return records;
}

// The same for a table that needs no names: without them its columns are the members in their order. Only an
// empty line is left out; a row with too few cells throws.
template <class T>
std::vector<T> FromTable(std::string_view text, const std::string& file) {
    std::vector<T> records;
    ReadTable(TypeOf<T>(), text, file, [&] { return &records.emplace_back(); });
    return records;
}

// The text of a member, for tools that show an object. Absent when its value is.
Text GetDisplayValue(const MemberEntry& member, const void* record);

// All of the above for code that goes through the members of a type that it doesn't know.
void WriteJson(const TypeEntry& type, const void* value, std::string& out);
void ReadJson(const TypeEntry& type, void* value, std::string_view text);
void ReadCsv(const TypeEntry& type, std::string_view text, const CsvLayout& layout,
             const std::function<void*()>& addRecord);
void ReadTable(const TypeEntry& type, std::string_view text, const std::string& file,
               const std::function<void*()>& addRecord);
std::string ToText(const TypeEntry& type, const void* value);
void AppendText(const TypeEntry& type, const void* value, std::string& out);
// False leaves the value as it was, and an optional one absent.
bool FromText(const TypeEntry& type, void* value, std::string_view text);
std::string_view EnumToString(const TypeEntry& type, const void* value);  // throws when it has none
std::string DescribeExpected(const TypeEntry& type);                      // "a whole number", for messages

}  // namespace bingo
