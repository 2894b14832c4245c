#include <simdjson.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <nlohmann/json.hpp>

#include "foundation/Convert.h"

// Reads and writes an answer of 1.5 MB as the services send them, side by side with two well-known libraries.
// Our times are those of whole records; simdjson only parses into its document, nlohmann only writes its own.
namespace bingo {

ENUM(ItemState, Undefined, Owned, Lent, Destroyed)

struct ItemInstance {
    std::int64_t id = 0;
    std::int64_t itemDef_id = 0;
    std::int32_t quantity = 0;
    std::optional<std::int32_t> maxQuantity;
    std::int32_t level = 0;
    std::optional<std::int64_t> itemSlot_id;
    Text meta;
    ItemState state = ItemState::Undefined;
    std::optional<Date> expiryTime;
    Date lastSaved;
};
FIELDS(ItemInstance, id, itemDef_id, quantity, maxQuantity, level, itemSlot_id, meta, state, expiryTime,
       lastSaved)

struct Player {
    std::int64_t id = 0;
    Text displayName;
    Text avatar;
    Text email;
    double rating = 0;
    bool isPaid = false;
    List<std::int32_t> starThresholds;
    Map<std::string, Text> cacheHash;
    List<std::shared_ptr<ItemInstance>> items;
};
FIELDS(Player, id, displayName, avatar, email, rating, isPaid, starThresholds, cacheHash, items)

struct Answer {
    List<std::shared_ptr<Player>> players;
};
FIELDS(Answer, players)

namespace {

Answer MakeAnswer() {
    Answer answer;
    for (int i = 0; i < 1000; ++i) {
        Player player{.id = 5'000'000'000 + i * 7, .rating = i * 0.37, .isPaid = i % 3 == 0};
        player.displayName = "Player " + std::to_string(i);
        player.avatar = "https://graph.example.com/" + std::to_string(i * 7919) + "/picture?type=square";
        player.starThresholds = {1000 + i, 25'000 + i, 90'000 + i};
        player.cacheHash =
            Map<std::string, Text>({{"items", "9f86d081884c7d65"}, {"gifts", "60303ae22b998861"}});
        for (int j = 0; j < 5; ++j) {
            ItemInstance item{.id = i * 100 + j, .itemDef_id = 3000 + j, .quantity = i % 50, .level = j};
            item.state = ItemState::Owned;
            item.lastSaved.Ticks = 638'000'000'000'000'000 + i * 1'234'567'890;
            if (j % 2)
                item.maxQuantity = 99;
            else
                item.meta = "{\"source\":\"inviteSent\"}";
            player.items.push_back(std::make_shared<ItemInstance>(item));
        }
        answer.players.push_back(std::make_shared<Player>(player));
    }
    return answer;
}

template <class Action>
double Milliseconds(const Action& action) {
    const auto start = std::chrono::steady_clock::now();
    action();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// The best of many rounds: whatever else the machine does only adds to the others.
double Best(const std::vector<double>& times) {
    return *std::ranges::min_element(times);
}

}  // namespace
}  // namespace bingo

int main() {
    using namespace bingo;
    const Answer answer = MakeAnswer();
    const std::string text = ToJson(answer);
    const simdjson::padded_string padded(text);
    const auto document = nlohmann::json::parse(text);
    simdjson::dom::parser parser;

    // In turns, since the machine may have other work to do.
    std::vector<double> reads, parses, writes, dumps;
    for (int round = 0; round < 200; ++round) {
        Answer copy;
        reads.push_back(Milliseconds([&] { copy = FromJson<Answer>(text); }));
        parses.push_back(Milliseconds([&] { (void)parser.parse(padded).value(); }));
        std::string out;
        writes.push_back(Milliseconds([&] { out = ToJson(answer); }));
        dumps.push_back(Milliseconds([&] { out = document.dump(); }));
    }

    const double read = Best(reads), parse = Best(parses), write = Best(writes), dump = Best(dumps);
    std::printf("%.2f MB: read in %.2f ms (simdjson parses in %.2f), written in %.2f ms (nlohmann: %.2f)\n",
                text.size() / 1e6, read, parse, write, dump);
    std::printf("read / simdjson = %.2f (at most 3), nlohmann / written = %.2f (at least 4)\n", read / parse,
                dump / write);
}
