#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <tuple>
#include <variant>

#include "foundation/fields/Convert.h"

struct sqlite3;
struct sqlite3_stmt;

namespace bingo {

// An SQL literal. Text put together at run time doesn't compile, so values are always bound.
struct Sql {
    consteval Sql(const char* text) : Text(text) {}
    const char* Text;
};

// The services' SQLite file. If SQLite fails, the error names the file.
//
//     db.Run("INSERT INTO gifts (user, sent, gift) VALUES (?, ?, ?)", userId, now, gift);
//     const auto count = db.One<int>("SELECT count(*) FROM gifts WHERE user = ?", userId);
//     for (const auto& [sent, gift] : db.All<Date, GiftDto>("SELECT sent, gift FROM gifts"))
//
// A column is an integer, a text, a Date, or any other type as JSON. An optional may be NULL.
class Database {
  public:
    explicit Database(const std::filesystem::path& file);  // in memory if empty
    ~Database();
    Database(const Database&) = delete;

    // Runs the steps that the file hasn't seen yet. Never change a step that has shipped: add another.
    void DefineTables(const std::string& service, std::initializer_list<Sql> steps);
    // Fails if a newer version has added a service's tables. Call it after the last DefineTables.
    void RefuseUnknownTables();

    // Rolls everything back if the work throws. Other servers on the file wait meanwhile. Can be nested.
    void Transact(const std::function<void()>& work);

    std::int64_t CountChanges() const;  // changed rows since it was opened

    // Returns the number of changed rows.
    int Run(Sql sql, const auto&... values) { return Execute(sql, {ToCell(values)...}, {}); }

    // A row of one column is just its value.
    template <class... Columns>
    using Row = std::conditional_t<sizeof...(Columns) == 1, std::tuple_element_t<0, std::tuple<Columns...>>,
                                   std::tuple<Columns...>>;

    template <class... Columns>
    std::vector<Row<Columns...>> All(Sql sql, const auto&... values) {
        std::vector<Row<Columns...>> rows;
        Execute(sql, {ToCell(values)...}, [&](const std::vector<Cell>& cells) {
            std::size_t column = 0;
            rows.push_back(Row<Columns...>{FromCell<Columns>(cells.at(column++))...});
        });
        return rows;
    }

    template <class... Columns>
    std::optional<Row<Columns...>> One(Sql sql, const auto&... values) {
        auto rows = All<Columns...>(sql, values...);
        return rows.empty() ? std::nullopt : std::optional<Row<Columns...>>(std::move(rows.front()));
    }

  private:
    using Cell = std::variant<std::monostate, std::int64_t, std::string>;
    using Statement = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;

    template <class T>
    static constexpr bool IsOptional = requires(T value) { value.has_value(); };

    template <class T>
    static Cell ToCell(const T& value) {
        if constexpr (std::integral<T>)
            return std::int64_t(value);
        else if constexpr (std::same_as<T, Date>)
            return value.Ticks;
        else if constexpr (std::convertible_to<T, std::string_view>)
            return std::string(value);
        else if constexpr (IsOptional<T>)
            return value ? ToCell(*value) : Cell();
        else
            return ToJson(value);
    }

    template <class T>
    static T FromCell(const Cell& cell) {
        if constexpr (std::integral<T>)
            return T(std::get<std::int64_t>(cell));
        else if constexpr (std::same_as<T, Date>)
            return Date{std::get<std::int64_t>(cell)};
        else if constexpr (std::derived_from<T, std::string>)
            return std::get<std::string>(cell);
        else if constexpr (IsOptional<T>)
            return cell == Cell() ? T() : FromCell<typename T::value_type>(cell);
        else
            return FromJson<T>(std::get<std::string>(cell));
    }

    int Execute(Sql sql, std::initializer_list<Cell> values,
                const std::function<void(const std::vector<Cell>&)>& onRow);
    void Check(int result) const;
    [[noreturn]] void Fail(std::string_view reason) const;
    void MakePrivateFile() const;

    std::string _name;
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> _file;
    std::map<const char*, Statement> _statements;  // by the address of their SQL literal
    std::vector<std::string> _services;
};

}  // namespace bingo
