#pragma once
#include <map>
#include <set>

#include "foundation/fields/CsvReader.h"
#include "foundation/fields/Value.h"

namespace bingo {

namespace csv {

// Values by the names of their column and row.
class Table {
  public:
    void AddValue(const std::string& column, const std::string& row,
                  Value value);  // replaces an existing value
    const Value* TryGetValue(const std::string& column,
                             const std::string& row) const;  // null if missing

    const std::set<std::string>& Columns() const { return _columns; }
    const std::set<std::string>& Rows() const { return _rows; }

  private:
    std::map<std::pair<std::string, std::string>, Value> _cells;  // by column and row
    std::set<std::string> _columns;
    std::set<std::string> _rows;
};

}  // namespace csv

// A writer of tables for CsvReader. Quotes every cell that has a value, and puts a delimiter after every
// cell, even the last of a row.
struct CsvWriter {
    std::string ProxyNull;  // written, without quotes, for a cell that has no value
    std::string DelimiterRow = "\n";
    std::string DelimiterColumn = ",";

    std::string Write(const std::vector<CsvRow>& rows) const;
    std::string Write(const csv::Table& table) const;  // sorted, with the names in the first row and column
};

}  // namespace bingo
