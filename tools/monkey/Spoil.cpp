#include "foundation/fields/Value.h"
#include "tools/monkey/Weather.h"

namespace bingo {
namespace {

using Members = Map<std::string, Value>;

Value Pick(IRandom& chance, std::initializer_list<Value> values) {
    return values.begin()[chance.Range(int(values.size()))];
}

// Returns an odd value, mostly of the same type, because the decoder rejects others.
Value MakeOdd(const Value& value, IRandom& chance) {
    if (chance.Range(5) == 0 || value.IsNull())
        return {};
    if (const auto* const number = value.As<std::int64_t>())
        return Pick(chance, {0, -1, -1000, INT32_MIN, INT32_MAX, INT32_MAX, INT64_MAX, INT64_MIN, 1'000'000,
                             99'999, *number ^ 1, *number / 2 + 50});
    if (value.As<double>())
        return Pick(chance, {0, -1.5, 1e-30, 1e9, 3e38, -3e38});
    if (const auto* const flag = value.As<bool>())
        return !*flag;
    if (const auto* const text = value.As<std::string>()) {
        if (Date date; DateFromText(*text, date))
            return DateToText(std::array{FirstDate, UnixEpoch, LastDate}[chance.Range(3)]);
        return Pick(chance, {"", "Unheard_Of", "Unheard_Of", "{0}{9}%s", "../..", "-1", "99999999999",
                             std::string(20'000, 'W')});
    }
    if (const auto* const list = value.As<List<Value>>()) {
        List<Value> odd = std::vector<Value>();
        for (int times = std::array{0, 0, 2, list->size() < 20 ? 50 : 2}[chance.Range(4)]; times > 0; --times)
            odd.insert(odd.end(), list->begin(), list->end());
        return odd;
    }
    return Pick(chance, {FromJson<Value>("{}"), Value(), 7});
}

// Corrupts one value, chosen by a random descent, so that small members are hit as often as long tables.
// Returns its path.
std::string SpoilBelow(Value& value, IRandom& chance, bool isTop) {
    const bool goesOn = isTop || chance.Range(16) > 0;
    if (auto* const list = value.As<List<Value>>(); list && !list->empty() && goesOn) {
        const int index = chance.Range(std::min(int(list->size()), chance.Range(2) ? 4 : INT32_MAX));
        return fmt::format("[{}]{}", index, SpoilBelow((*list)[index], chance, false));
    }
    if (auto* const members = value.As<Members>(); members && !members->empty() && goesOn) {
        auto& member = *std::next(members->begin(), chance.Range(int(members->size())));
        const std::string name = member.Key();
        if (chance.Range(24) > 0)
            return "." + name + SpoilBelow(member.Value(), chance, false);
        const Value moved = member.Value();
        members->Remove(name);
        (*members)["unheardOf"] = moved;
        return "." + name + " has another name";
    }
    if (auto* const text = value.As<std::string>(); text && text->starts_with('{') && goesOn)
        return " within" + Spoil(*text, chance);  // JSON in a text
    value = MakeOdd(value, chance);
    return " = " + ToJson(value).substr(0, 40);
}

}  // namespace

std::string Spoil(std::string& json, IRandom& chance) {
    Value value;
    try {
        value = FromJson<Value>(json);
    } catch (const std::exception&) {
        return " nothing";  // a bundle or a picture, not JSON
    }
    std::string changes;
    for (int count = chance.Range(1, json.size() > 2000 ? 12 : 4); count > 0; --count)
        changes += " " + SpoilBelow(value, chance, true) + ";";
    json = ToJson(value);
    return changes;
}

}  // namespace bingo
