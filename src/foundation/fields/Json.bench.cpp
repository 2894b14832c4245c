#include <fmt/format.h>
#include <simdjson.h>

#include <algorithm>
#include <chrono>
#include <nlohmann/json.hpp>

#include "foundation/fields/Convert.h"

// Reads and writes 1.6 MB of records, like those sent after a first login, and compares the times with two
// well-known libraries. simdjson only parses into its document, and nlohmann only writes its own.
namespace bingo {

struct ItemDef {
    std::int64_t id = 0;
    Text name;
    Text desc;
    bool hidden = false;
    std::int32_t minQuantity = 0;
    std::int32_t maxQuantity = 0;
    Text meta;
};
FIELDS(ItemDef, id, name, desc, hidden, minQuantity, maxQuantity, meta)

struct ItemTxParam {
    std::int64_t id = 0;
    std::int64_t itemTx_id = 0;
    std::int64_t in_ItemDef_id = 0;
    std::int32_t inMinQuantity = 0;
    std::int32_t inMaxQuantity = 0;
    std::int32_t outChangeQuantity = 0;
    std::int32_t inMinLevel = 0;
    std::int32_t inMaxLevel = 0;
    std::optional<std::int64_t> outChangeExpiryTimeSeconds;
};
FIELDS(ItemTxParam, id, itemTx_id, in_ItemDef_id, inMinQuantity, inMaxQuantity, outChangeQuantity, inMinLevel,
       inMaxLevel, outChangeExpiryTimeSeconds)

struct ItemInstance {
    std::int64_t id = 0;
    std::int64_t itemDef_id = 0;
    std::int32_t quantity = 0;
    std::optional<std::int32_t> maxQuantity;
    std::int64_t itemSlotSequence = -1;
    bool isDestroyed = false;
    std::optional<Date> expiryTime;
    Date lastSaved;
};
FIELDS(ItemInstance, id, itemDef_id, quantity, maxQuantity, itemSlotSequence, isDestroyed, expiryTime,
       lastSaved)

struct Setting {
    Text name;
    Text value;
};
FIELDS(Setting, name, value)

struct Response {
    List<std::shared_ptr<ItemDef>> itemDefs;
    List<std::shared_ptr<ItemTxParam>> itemTxParams;
    List<std::shared_ptr<ItemInstance>> items;
    List<std::shared_ptr<Setting>> settings;
};
FIELDS(Response, itemDefs, itemTxParams, items, settings)

namespace {

Response MakeResponse() {
    Response response;
    for (int i = 0; i < 2'700; ++i) {
        response.itemDefs.push_back(std::make_shared<ItemDef>(ItemDef{
            .id = i,
            .name = fmt::format("COLLECTION_ITEM_{}", i),
            .desc = "One of five things that the badger lost in the garden",
            .maxQuantity = 99,
            .meta = i % 3 ? Text() : Text(R"({"bannerKey":"Store_Banner_Best","discountPercent":20})"),
        }));
        response.itemTxParams.push_back(
            std::make_shared<ItemTxParam>(ItemTxParam{.id = 100 + i,
                                                      .itemTx_id = i / 2,
                                                      .in_ItemDef_id = 3'000 + i % 700,
                                                      .outChangeQuantity = -i % 50}));
        response.items.push_back(std::make_shared<ItemInstance>(ItemInstance{
            .id = 5'000'000'000 + i,
            .itemDef_id = i,
            .quantity = i % 9,
            .lastSaved = Date{638'000'000'000'000'000} + std::chrono::seconds(i),
        }));
        response.settings.push_back(std::make_shared<Setting>(Setting{
            .name = fmt::format("Tuning_ComboMultiplier_{}", i),
            .value = fmt::format("{}", 1 + i * 0.1),
        }));
    }
    return response;
}

template <class Action>
double Milliseconds(const Action& action) {
    (void)action();  // warms up the caches
    const auto start = std::chrono::steady_clock::now();
    [[maybe_unused]] const auto result = action();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace
}  // namespace bingo

int main() {
    using namespace bingo;
    const std::string text = ToJson(MakeResponse());
    const auto response = FromJson<Response>(text);  // laid out in memory like a real response
    const simdjson::padded_string padded(text);
    const auto document = nlohmann::json::parse(text);
    simdjson::dom::parser parser;

    // Takes turns and keeps the best time of each, since other work of the machine only adds to it.
    double read = 1e9, parse = 1e9, write = 1e9, dump = 1e9;
    for (int round = 0; round < 200; ++round) {
        read = std::min(read, Milliseconds([&] { return FromJson<Response>(text); }));
        parse = std::min(parse, Milliseconds([&] { return parser.parse(padded).value(); }));
        write = std::min(write, Milliseconds([&] { return ToJson(response); }));
        dump = std::min(dump, Milliseconds([&] { return document.dump(); }));
    }
    fmt::print("{:.2f} MB: read in {:.2f} ms (simdjson {:.2f}), written in {:.2f} ms (nlohmann {:.2f})\n",
               text.size() / 1e6, read, parse, write, dump);
    fmt::print(
        "reading takes {:.1f} times as long as simdjson (at most 3), writing is {:.1f} times as fast as "
        "nlohmann (at least 4)\n",
        read / parse, dump / write);
}
