#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace bingo {

// A table as text: cells with commas between them, and a line for each row. Cells with commas, quotation
// marks or line ends of their own stand in quotation marks, doubled within. Any text can be read. A row has
// at least one cell; rows may differ in length.
using CsvRow = std::vector<std::string>;
struct CsvReader {
    static std::vector<CsvRow> Read(std::string_view text);
};

// Texts for the player are written on one line: "\n" and its like become what they stand for.
struct ConvertEscapeChars {
    static std::string Substitute(std::string_view text);
};

}  // namespace bingo
