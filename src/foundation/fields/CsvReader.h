#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace bingo {

// A table as text. Commas separate cells, line ends separate rows. Cells that contain either, or quotation
// marks, are quoted, with their own quotation marks doubled. Any text can be read. A row has at least one
// cell; rows may differ in length.
using CsvRow = std::vector<std::string>;
struct CsvReader {
    static std::vector<CsvRow> Read(std::string_view text);
};

// Converts escapes like "\n" in texts for the player, which are written on one line.
struct ConvertEscapeChars {
    static std::string Substitute(std::string_view text);
};

}  // namespace bingo
