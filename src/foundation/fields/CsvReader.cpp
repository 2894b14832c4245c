#include "foundation/fields/CsvReader.h"

#include <utility>

namespace bingo {

std::vector<CsvRow> CsvReader::Read(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF"))
        text.remove_prefix(3);  // a byte-order mark

    std::vector<CsvRow> rows;
    CsvRow row;
    std::string cell;
    bool isQuoted = false;
    bool hasEndedRow = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        const bool followsRowEnd = std::exchange(hasEndedRow, false);
        if (isQuoted && c == '"' && text.substr(i + 1).starts_with('"')) {
            cell += text[++i];
        } else if (c == '"') {
            isQuoted = !isQuoted;  // also in the middle of a cell
        } else if (isQuoted) {
            cell += c;
        } else if (c == ',') {
            row.push_back(std::exchange(cell, {}));
        } else if (c != '\r' && c != '\n') {
            cell += c;
        } else if (!followsRowEnd) {  // "\r\n" ends one row, and so does "\n\n"
            row.push_back(std::exchange(cell, {}));
            rows.push_back(std::exchange(row, {}));
            hasEndedRow = true;
        }
    }
    if (!cell.empty())
        row.push_back(std::move(cell));
    if (!row.empty())
        rows.push_back(std::move(row));
    return rows;
}

std::string ConvertEscapeChars::Substitute(std::string_view text) {
    constexpr std::string_view Letters = "nrtvf";
    constexpr std::string_view Meanings = "\n\r\t\v\f";
    std::string converted;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '\\') {
            converted += text[i];
        } else if (++i < text.size()) {
            const auto letter = Letters.find(text[i]);
            converted += letter == Letters.npos ? text[i] : Meanings[letter];
        }
    }
    return converted;
}

}  // namespace bingo
