#include <cstdlib>
#include <stdexcept>

#include "foundation/LogTest.h"
#include "foundation/fields/Convert.h"
#include "foundation/fields/CsvWriter.h"

namespace bingo {

struct Row {
    std::int64_t id = 0;
    Text name;
    bool isOpen = false;
    std::optional<float> share;
    Date date;
};
FIELDS(Row, id, name, isOpen, share, date)

}  // namespace bingo

using namespace bingo;

// Any text is a valid table, and reads back the same after it is written.
extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size) {
    const std::string_view text(reinterpret_cast<const char*>(data), size);
    const std::vector<CsvRow> rows = CsvReader::Read(text);

    std::vector<CsvRow> expected = rows;
    for (CsvRow& row : expected)
        row.emplace_back();  // the empty cell after the last comma
    if (CsvReader::Read(CsvWriter().Write(rows)) != expected)
        std::abort();

    const LogTest quiet;
    try {
        FromCsv<Row>(text);
    } catch (const std::runtime_error&) {
        // another kind of table
    }
    return 0;
}
