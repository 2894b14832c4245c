#pragma once
#include <map>
#include <set>

#include "foundation/fields/CsvReader.h"
#include "foundation/fields/Value.h"

namespace bingo {

namespace csv {

// Values under the names of a column and a row.
class Table {
  public:
    void AddValue(const std::string& column, const std::string& row,
                  Value value);  // or replaces it
    const Value* TryGetValue(const std::string& column,
                             const std::string& row) const;  // null without one

    const std::set<std::string>& Columns() const { return _columns; }
    const std::set<std::string>& Rows() const { return _rows; }

  private:
    std::map<std::pair<std::string, std::string>, Value> _cells;  // by column and row
    std::set<std::string> _columns;
    std::set<std::string> _rows;
};

}  // namespace csv

// Writes what CsvReader reads. Every cell is in quotation marks and has a delimiter behind it, the last
// of a row too.
struct CsvWriter {
    std::string ProxyNull;  // stands for a cell without a value
    std::string DelimiterRow = "\n";
    std::string DelimiterColumn = ",";

    std::string Write(const std::vector<CsvRow>& rows) const;
    std::string Write(const csv::Table& table) const;  // sorted, with the names above and before the values
};

}  // namespace bingo
