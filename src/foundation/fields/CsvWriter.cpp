#include "foundation/fields/CsvWriter.h"

#include "foundation/fields/Convert.h"
#include "foundation/text/StringTools.h"

namespace bingo {
namespace {

std::string Quoted(const std::string& cell) {
    return '"' + ReplaceAll(cell, {{"\"", "\"\""}}) + '"';
}

}  // namespace

void csv::Table::AddValue(const std::string& column, const std::string& row, Value value) {
    _cells[{column, row}] = std::move(value);
    _columns.insert(column);
    _rows.insert(row);
}

const Value* csv::Table::TryGetValue(const std::string& column, const std::string& row) const {
    const auto found = _cells.find({column, row});
    return found != _cells.end() ? &found->second : nullptr;
}

std::string CsvWriter::Write(const std::vector<CsvRow>& rows) const {
    std::string text;
    for (const CsvRow& row : rows) {
        for (const std::string& cell : row)
            text += Quoted(cell) + DelimiterColumn;
        text += DelimiterRow;
    }
    return text;
}

std::string CsvWriter::Write(const csv::Table& table) const {
    std::string text = DelimiterColumn;  // after the empty corner cell
    for (const std::string& column : table.Columns())
        text += Quoted(column) + DelimiterColumn;
    text += DelimiterRow;

    for (const std::string& row : table.Rows()) {
        text += Quoted(row) + DelimiterColumn;
        for (const std::string& column : table.Columns()) {
            const Value* value = table.TryGetValue(column, row);
            text += (value && !value->IsNull() ? Quoted(ToText(*value)) : ProxyNull) + DelimiterColumn;
        }
        text += DelimiterRow;
    }
    return text;
}

}  // namespace bingo
