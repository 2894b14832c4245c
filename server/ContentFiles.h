#pragma once
#include <filesystem>
#include <functional>
#include <set>
#include <span>

#include "foundation/fields/Type.h"
#include "foundation/fields/Value.h"

namespace bingo {

// Throws std::invalid_argument if false. CheckRow adds the file and row.
void Require(bool holds, const std::string& mistake);

// Reads designers' JSON files into records, and remembers where each row was. All errors name that place.
class ContentFiles {
  public:
    struct Record {
        template <class T>
        Record(T* record) : Type(TypeOf<T>()), Address(record) {}
        const TypeEntry& Type;
        void* Address;
    };

    // Reads each member of the file into the record that has a member of this name. A list adds its rows to
    // those of other files; anything else may be in one file only.
    void Merge(const std::filesystem::path& file, std::span<const Record> records);
    // Overwrites those members of the record that are in the file. For the checks below, the file counts as a
    // row of the table.
    void Overlay(const std::filesystem::path& file, const Record& record, const std::string& table);
    // Like Overlay, but much faster, as it checks no names or ids: for the many files that a tool writes.
    static void OverlayUnchecked(const std::filesystem::path& file, const Record& record);

    // Throws if a row of the table has an unknown id at a path such as "PowerPlayMeter.PowerPlayIds". Ids may
    // be a number, a list or the keys of a map; 0 is ignored. An empty path is the row itself.
    void CheckIds(std::string_view table, std::string_view path, const std::set<std::int64_t>& known,
                  std::string_view what) const;
    void CheckRow(std::string_view table, std::size_t rowIndex, const std::function<void()>& check) const;

  private:
    struct Row {
        std::string Place;
        Value Written;
    };
    void Read(const std::string& table, Row row, const TypeEntry& type, void* target);

    std::map<std::string, std::vector<Row>, std::less<>> _tables;
};

}  // namespace bingo
