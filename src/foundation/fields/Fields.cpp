#include "foundation/fields/Fields.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/fields/Convert.h"
#include "foundation/text/StringTools.h"

namespace bingo {
namespace {

// Removes and returns the first item of "a, b, c".
std::string_view TakeItem(std::string_view& list) {
    const auto comma = std::min(list.find(','), list.size());
    const std::string_view item = Trim(list.substr(0, comma));
    list.remove_prefix(std::min(comma + 1, list.size()));
    return item;
}

}  // namespace

const MemberEntry* TypeEntry::Find(std::string_view name) const {
    const auto found = std::ranges::find(Fields, name, &MemberEntry::Name);
    return found != Fields.end() ? &*found : nullptr;
}

void TypeEntry::SetNull(void* value) const {
    if (Elements && Elements->Clear)
        Elements->Clear(value, true);
    else if (Reset)
        Reset(value);
}

std::vector<MemberEntry> MakeFields(const void* object, std::string_view names,
                                    std::initializer_list<Member> members) {
    std::vector<MemberEntry> fields;
    std::vector<MemberEntry> inherited;
    std::ptrdiff_t last = -1;
    for (const Member& member : members) {
        const std::string name(TakeItem(names));
        if (!member.Address) {
            const auto start = name.find('(') + 1;  // of "GET(name)" or "CALL(name)"
            fields.push_back({name.substr(start, name.size() - start - 1), &member.ValueType(), 0});
            continue;
        }

        const auto offset = static_cast<const char*>(member.Address) - static_cast<const char*>(object);
        if (name.starts_with("BASE(")) {
            inherited = member.ValueType().Fields;
            for (MemberEntry& field : inherited)
                field.Offset += offset;
            continue;
        }
        if (offset <= last)
            throw std::logic_error("FIELDS: " + name + " is listed twice or out of order");
        fields.push_back({name, &member.ValueType(), static_cast<std::size_t>(offset)});
        last = offset;
    }
    for (MemberEntry& field : fields)
        field.JsonKey.resize(std::max<std::size_t>(32, field.JsonKey.size()));
    fields.insert(fields.end(), inherited.begin(), inherited.end());
    return fields;
}

std::vector<std::pair<std::string, int>> ParseNames(std::string_view list) {
    std::vector<std::pair<std::string, int>> names;
    while (!list.empty()) {
        const std::string_view item = TakeItem(list);
        const auto equals = item.find('=');
        int value = names.empty() ? 0 : names.back().second + 1;
        if (equals != item.npos && !FromText(TypeOf<int>(), &value, item.substr(equals + 1)))
            throw std::logic_error("ENUM: not a plain number: " + std::string(item));
        names.emplace_back(Trim(item.substr(0, equals)), value);
    }
    return names;
}

}  // namespace bingo
