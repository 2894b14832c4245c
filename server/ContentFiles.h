#pragma once
#include <filesystem>
#include <functional>
#include <set>
#include <span>

#include "foundation/fields/Type.h"
#include "foundation/fields/Value.h"

namespace bingo {

// Throws std::invalid_argument unless it holds. CheckRow adds the place.
void Require(bool holds, const std::string& mistake);

// Reads the JSON files of designers into records, and remembers where each row was. All that throws here
// names that place.
class ContentFiles {
  public:
    struct Record {
        template <class T>
        Record(T* record) : Type(TypeOf<T>()), Address(record) {}
        const TypeEntry& Type;
        void* Address;
    };

    // Each member of the file is a member of one of the records. A list adds its rows to those of other
    // files; anything else may be in one file only.
    void Merge(const std::filesystem::path& file, std::span<const Record> records);
    // The members of the file take the place of those in the record. It counts as a row of that table.
    void Overlay(const std::filesystem::path& file, const Record& record, const std::string& table);
    // The same for the many files that a tool writes, much faster: nothing is misspelt there, and no id.
    static void OverlayUnchecked(const std::filesystem::path& file, const Record& record);

    // The ids under a path such as "PowerPlayMeter.PowerPlayIds" must be known, in every row of the table.
    // They may be a number, a list or the keys of a map; 0 names nothing. An empty path is the row itself.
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
