#include <fmt/format.h>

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

}  // namespace

void ReadCsv(const TypeEntry& type, std::string_view text, const CsvLayout& layout,
             const std::function<void*()>& addRecord) {
    const std::vector<CsvRow> rows = CsvReader::Read(text);
    if (layout.OffsetRow < 1 || rows.size() < layout.OffsetRow)
        throw std::runtime_error(fmt::format("{}: no row {} with names", layout.File, layout.OffsetRow));

    const CsvRow& names = rows[layout.OffsetRow - 1];
    std::vector<const MemberEntry*> members(names.size());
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
        void* const record = addRecord();
        for (std::size_t column = layout.OffsetColumn; column < row.size(); ++column) {
            const MemberEntry& member = *members[column];
            if (!ReadCell(member.ValueType(), member.In(record), row[column]))
                throw std::runtime_error(fmt::format("{}, row {}: {} is \"{}\", expected {}", layout.File,
                                                     index + 1, member.Name, row[column],
                                                     DescribeExpected(member.ValueType())));
        }
    }
}

}  // namespace bingo
