#include "server/ContentFiles.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>

#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"

namespace bingo {
namespace {

using Members = Map<std::string, Value>;

[[noreturn]] void FailAt(std::string_view place, std::string_view mistake) {
    throw std::runtime_error(fmt::format("{}: {}", place, mistake));
}

std::string NameOf(const std::filesystem::path& file) {
    return file.parent_path().filename() / file.filename();
}

// A decoder's error. Designers are shown a line or a row instead of its position.
struct JsonMistake {
    explicit JsonMistake(const std::exception& error) : What(error.what()) {
        int length = 0;
        std::sscanf(error.what(), "JSON, position %zu: %n", &Position, &length);
        What.remove_prefix(length);
    }
    std::string_view What;
    std::size_t Position = 0;
};

void ReadWhole(const std::filesystem::path& file, const ContentFiles::Record& record) {
    const std::optional<std::string> text = ReadFile(file);
    if (!text)
        FailAt(file.string(), "there is no such file");
    try {
        ReadJson(record.Type, record.Address, *text);
    } catch (const std::exception& error) {
        const JsonMistake mistake(error);
        const auto line = std::ranges::count(text->substr(0, mistake.Position), '\n') + 1;
        FailAt(fmt::format("{}, line {}", NameOf(file), line), mistake.What);
    }
}

Members ReadMembers(const std::filesystem::path& file) {
    Members members;
    ReadWhole(file, &members);
    return members;
}

// Throws for misspelt members, which the decoder ignores. Doesn't look into maps.
void CheckNames(const Value& written, const TypeEntry& type, std::string_view place) {
    if (type.Kind == PrimitiveType::Nullable)
        return CheckNames(written, type.Elements->ElementType(), place);
    if (const auto* const list = written.As<List<Value>>(); list && type.Kind == PrimitiveType::List)
        for (const Value& element : *list)
            CheckNames(element, type.Elements->ElementType(), place);
    if (const auto* const members = written.As<Members>(); members && type.Kind == PrimitiveType::Record)
        for (const auto& [name, value] : *members) {
            const MemberEntry* const member = type.Find(name);
            if (!member)
                FailAt(place, fmt::format("there is no member \"{}\"", name));
            CheckNames(value, member->ValueType(), place);
        }
}

// Returns the first member that can't be read alone, as ", Name"; empty if there is none.
std::string NameRefusedMember(const Value& written, const TypeEntry& type, void* target) {
    if (const auto* const members = written.As<Members>(); members && type.Kind == PrimitiveType::Record)
        for (const auto& [name, value] : *members)
            try {
                ReadJson(type, target, fmt::format(R"({{"{}":{}}})", name, ToJson(value)));
            } catch (const std::exception&) {
                return ", " + name;
            }
    return "";
}

std::vector<std::int64_t> GetIds(const Value& value) {
    std::vector<std::int64_t> ids = {value.ValueOr(0)};
    if (const auto* const list = value.As<List<Value>>())
        for (const Value& id : *list)
            ids.push_back(id.ValueOr(0));
    if (const auto* const map = value.As<Members>())
        for (const auto& entry : *map)
            ids.push_back(FromText<std::int64_t>(entry.Key()).value_or(0));
    std::erase(ids, 0);
    return ids;
}

}  // namespace

void Require(bool holds, const std::string& mistake) {
    if (!holds)
        throw std::invalid_argument(mistake);
}

void ContentFiles::Merge(const std::filesystem::path& file, std::span<const Record> records) {
    for (const auto& [table, value] : ReadMembers(file)) {
        const std::string place = fmt::format("{}, {}", NameOf(file), table);
        const auto record =
            std::ranges::find_if(records, [&](const Record& record) { return record.Type.Find(table); });
        if (record == records.end())
            FailAt(place, "there is no such table");
        const MemberEntry& member = *record->Type.Find(table);
        const TypeEntry& type = member.ValueType();
        void* const target = member.In(record->Address);

        const auto* const rows = value.As<List<Value>>();
        if (rows && type.Kind == PrimitiveType::List) {
            for (std::size_t i = 0; i < rows->size(); ++i)
                Read(table, {fmt::format("{}, row {}", place, i + 1), (*rows)[i]},
                     type.Elements->ElementType(), type.Elements->Add(target, {}));
        } else if (_tables.contains(table)) {
            FailAt(place, "it is also in " + _tables[table].front().Place);
        } else {
            Read(table, {place, value}, type, target);
        }
    }
}

void ContentFiles::Overlay(const std::filesystem::path& file, const Record& record,
                           const std::string& table) {
    Read(table, {NameOf(file), ReadMembers(file)}, record.Type, record.Address);
}

void ContentFiles::OverlayUnchecked(const std::filesystem::path& file, const Record& record) {
    ReadWhole(file, record);
}

void ContentFiles::Read(const std::string& table, Row row, const TypeEntry& type, void* target) {
    CheckNames(row.Written, type, row.Place);
    try {
        ReadJson(type, target, ToJson(row.Written));
    } catch (const std::exception& error) {
        FailAt(row.Place + NameRefusedMember(row.Written, type, target), JsonMistake(error).What);
    }
    std::vector<Row>& rows = _tables[table];
    // ServerContent checks the tables whose rows have an "Id" instead.
    if (const auto* const id = row.Written["id"].As<std::int64_t>())
        for (const Row& other : rows)
            if (other.Written["id"].ValueOr(-1) == *id)
                FailAt(row.Place, fmt::format("id {} is also in {}", *id, other.Place));
    rows.push_back(std::move(row));
}

void ContentFiles::CheckIds(std::string_view table, std::string_view path,
                            const std::set<std::int64_t>& known, std::string_view what) const {
    const auto rows = _tables.find(table);
    if (rows == _tables.end())
        return;
    for (const Row& row : rows->second) {
        const Value* value = &row.Written;
        for (const auto name : std::views::split(path, '.'))
            value = &(*value)[std::string_view(name.begin(), name.end())];
        for (const std::int64_t id : GetIds(*value))
            if (!known.contains(id))
                FailAt(row.Place, fmt::format("there is no {} {}", what, id));
    }
}

void ContentFiles::CheckRow(std::string_view table, std::size_t rowIndex,
                            const std::function<void()>& check) const {
    try {
        check();
    } catch (const std::invalid_argument& mistake) {
        FailAt(_tables.find(table)->second.at(rowIndex).Place, mistake.what());
    }
}

}  // namespace bingo
