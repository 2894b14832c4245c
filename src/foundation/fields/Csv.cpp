#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "foundation/Log.h"
#include "foundation/fields/Convert.h"
#include "foundation/fields/CsvReader.h"

namespace bingo {
namespace {

bool ReadCell(const TypeEntry& type, void* value, const std::string& cell) {
    if (cell == "\\N") {
        type.SetNull(value);
        return true;
    }
    if (type.Kind == PrimitiveType::Nullable && !cell.empty())
        return ReadCell(type.Elements->ElementType(), type.Elements->Add(value, {}), cell);
    if (type.Kind == PrimitiveType::Bool) {
        *static_cast<bool*>(value) = cell != "0";
        return true;
    }
    const bool isText = type.Kind == PrimitiveType::Text || type.Kind == PrimitiveType::String;
    return (cell.empty() && !isText) || FromText(type, value, cell);
}

using Columns = std::vector<const MemberEntry*>;  // null for a column that isn't read

void ReadRow(const CsvRow& row, const Columns& members, void* record, const std::string& file,
             std::size_t rowIndex) {
    for (std::size_t column = 0; column < members.size(); ++column) {
        const MemberEntry* const member = members[column];
        if (member && !ReadCell(member->ValueType(), member->In(record), row[column]))
            throw std::runtime_error(fmt::format("{}, row {}: {} is \"{}\", expected {}", file, rowIndex + 1,
                                                 member->Name, row[column],
                                                 DescribeExpected(member->ValueType())));
    }
}

}  // namespace

void ReadCsv(const TypeEntry& type, std::string_view text, const CsvLayout& layout,
             const std::function<void*()>& addRecord) {
    const std::vector<CsvRow> rows = CsvReader::Read(text);
    if (layout.OffsetRow < 1 || rows.size() < layout.OffsetRow)
        throw std::runtime_error(fmt::format("{}: no row {} with names", layout.File, layout.OffsetRow));

    const CsvRow& names = rows[layout.OffsetRow - 1];
    Columns members(names.size());
    for (std::size_t column = layout.OffsetColumn; column < names.size(); ++column) {
        members[column] = type.Find(names[column]);
        if (!members[column])
            throw std::runtime_error(fmt::format("{}, row {}: there is no member \"{}\"", layout.File,
                                                 layout.OffsetRow, names[column]));
    }

    for (std::size_t index = layout.OffsetRow; index < rows.size(); ++index) {
        const CsvRow& row = rows[index];
        if (row.size() != names.size()) {
            LogWarning(fmt::format("{}, row {}: has {} cells, expected {}; left out", layout.File, index + 1,
                                   row.size(), names.size()));
            continue;
        }
        ReadRow(row, members, addRecord(), layout.File, index);
    }
}

void ReadTable(const TypeEntry& type, std::string_view text, const std::string& file,
               const std::function<void*()>& addRecord) {
    const std::vector<CsvRow> rows = CsvReader::Read(text);
    const auto findMember = [&](const std::string& name) { return type.Find(name); };
    const auto isEmpty = [](const CsvRow& row) { return row == CsvRow{""}; };
    const auto first = std::ranges::find_if_not(rows, isEmpty);
    const bool hasNames = first != rows.end() && std::ranges::all_of(*first, findMember);
    Columns members;
    if (hasNames)
        std::ranges::transform(*first, std::back_inserter(members), findMember);
    else
        for (const MemberEntry& member : type.Fields)
            members.push_back(&member);

    for (std::size_t index = first - rows.begin() + hasNames; index < rows.size(); ++index) {
        const CsvRow& row = rows[index];
        if (isEmpty(row))
            continue;
        if (row.size() < members.size())
            throw std::runtime_error(fmt::format("{}, row {}: has {} cells, expected {}", file, index + 1,
                                                 row.size(), members.size()));
        ReadRow(row, members, addRecord(), file, index);
    }
}

}  // namespace bingo
