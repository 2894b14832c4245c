#include <cstdlib>
#include <stdexcept>

#include "foundation/Convert.h"
#include "foundation/CsvReader.h"
#include "foundation/LogTest.h"

namespace bingo {

struct Row {
    std::int64_t id = 0;
    Text name;
    bool isOpen = false;
};
FIELDS(Row, id, name, isOpen)

}  // namespace bingo

using namespace bingo;

// Any text is some table, which reads back as the same when every cell stands in quotation marks.
extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size) {
    const std::string_view text(reinterpret_cast<const char*>(data), size);
    const std::vector<CsvRow> rows = CsvReader::Read(text);

    std::string written;
    for (const CsvRow& row : rows) {
        for (const std::string& cell : row) {
            written += &cell == &row.front() ? "\"" : ",\"";
            for (const char c : cell)
                written.append(c == '"' ? 2 : 1, c);
            written += '"';
        }
        written += '\n';
    }
    if (CsvReader::Read(written) != rows)
        std::abort();

    const LogTest quiet;
    try {
        FromCsv<Row>(text);
    } catch (const std::runtime_error&) {
        // a table of something else
    }
    return 0;
}
