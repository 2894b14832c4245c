#include <cstdlib>
#include <stdexcept>

#include "foundation/fields/Convert.h"

namespace bingo {

ENUM(Gem, None, Ruby = 7, Opal)

// A record with members of many kinds.
struct Chest {
    bool open = false;
    std::int8_t i8 = 0;
    std::uint16_t u16 = 0;
    std::int32_t i32 = 0;
    std::uint64_t u64 = 0;
    float f = 0;
    double d = 0;
    char16_t c = 0;
    std::string s;
    Text text;
    Date date;
    Gem gem = Gem::None;
    std::optional<std::int64_t> maybe;
    Value any;
    Map<std::int64_t, Text> byId;
    Map<Gem, Value> byGem;
    List<std::shared_ptr<Chest>> chests;
};
FIELDS(Chest, open, i8, u16, i32, u64, f, d, c, s, text, date, gem, maybe, any, byId, byGem, chests)

}  // namespace bingo

using namespace bingo;

// Whatever can be read and written reads back the same.
extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size) {
    std::string written;
    try {
        written = ToJson(FromJson<Chest>({reinterpret_cast<const char*>(data), size}));
    } catch (const std::runtime_error&) {
        return 0;  // not JSON, or not a chest
    } catch (const std::out_of_range&) {
        return 0;  // a number that isn't a gem
    }
    const bool isRoundedUpTooFar = written.find("E+308") != written.npos;
    if (!isRoundedUpTooFar && ToJson(FromJson<Chest>(written)) != written)
        std::abort();
    return 0;
}
