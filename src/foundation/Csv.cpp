#include <algorithm>
#include <stdexcept>

#include "foundation/Convert.h"

namespace bingo {
namespace {

// Takes what stands before the delimiter off the text, and the delimiter too.
std::string_view Take(std::string_view& text, char delimiter) {
    const auto end = std::min(text.find(delimiter), text.size());
    const std::string_view taken = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return taken;
}

}  // namespace

void ReadCsv(const TypeEntry& row, std::string_view text, const std::function<void*()>& addRow) {
    std::vector<const MemberEntry*> columns;  // null: no member takes it
    for (std::string_view header = Take(text, '\n'); !header.empty();)
        columns.push_back(row.Find(Take(header, ',')));

    for (int number = 1; !text.empty(); ++number) {
        std::string_view line = Take(text, '\n');
        void* const record = addRow();
        for (const MemberEntry* column : columns) {
            const std::string_view cell = Take(line, ',');
            if (!column || cell.empty())
                continue;
            if (!FromText(column->ValueType(), column->In(record), cell))
                throw std::runtime_error("row " + std::to_string(number) + ": " + column->Name +
                                         " can't be \"" + std::string(cell) + "\"");
        }
    }
}

}  // namespace bingo
