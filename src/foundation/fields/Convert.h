#pragma once
#include "foundation/fields/Fields.h"

namespace bingo {

// JSON as the services use it. Reading throws with the position of an error. Numbers and bools may be in
// quotation marks, and unknown members are skipped.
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

// Convert a single value to and from text: cells of tables, attributes of templates, members of tree nodes.
template <class T>
std::string ToText(const T& value) {
    return ToText(TypeOf<T>(), &value);
}
template <class T>
std::optional<T> FromText(std::string_view text) {
    T value{};
    return FromText(TypeOf<T>(), &value, text) ? std::optional<T>(std::move(value)) : std::nullopt;
}

// Where the records of a table begin. The row above them names their members.
struct CsvLayout {
    std::string File = "CSV";  // for messages
    std::size_t OffsetColumn = 0;
    std::size_t OffsetRow = 1;
};

// Reads a record from each row. Throws with file, row and column if a member is unknown or a cell doesn't
// fit. An empty cell leaves all members but texts and bools unchanged. \N means absent, or 0. Any other cell
// but 0 makes a bool true. Skips rows that differ in length from the row of names.
template <class T>
std::vector<T> FromCsv(std::string_view text, const CsvLayout& layout = {}) {
    std::vector<T> records;
    ReadCsv(TypeOf<T>(), text, layout, [&] { return &records.emplace_back(); });
    return records;
}

// Like FromCsv, but for a table that may lack the row of names: its columns are then the members in order.
// Skips only empty lines; a row with too few cells throws.
template <class T>
std::vector<T> FromTable(std::string_view text, const std::string& file) {
    std::vector<T> records;
    ReadTable(TypeOf<T>(), text, file, [&] { return &records.emplace_back(); });
    return records;
}

// Returns a member as text, which is absent if the member is.
Text GetDisplayValue(const MemberEntry& member, const void* record);

// The functions above, for code that only has the TypeEntry of a type.
void WriteJson(const TypeEntry& type, const void* value, std::string& out);
void ReadJson(const TypeEntry& type, void* value, std::string_view text);
void ReadCsv(const TypeEntry& type, std::string_view text, const CsvLayout& layout,
             const std::function<void*()>& addRecord);
void ReadTable(const TypeEntry& type, std::string_view text, const std::string& file,
               const std::function<void*()>& addRecord);
std::string ToText(const TypeEntry& type, const void* value);
void AppendText(const TypeEntry& type, const void* value, std::string& out);
// If this returns false, the value is unchanged, but an optional is absent and a record may be partly read.
bool FromText(const TypeEntry& type, void* value, std::string_view text);
std::string_view EnumToString(const TypeEntry& type, const void* value);  // throws if the number has no name
std::string DescribeExpected(const TypeEntry& type);                      // "a whole number", for messages

}  // namespace bingo
