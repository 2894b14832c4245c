#include "server/Database.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sqlite3.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <span>

namespace bingo {
namespace {

constexpr int TimeoutMilliseconds = 8000;  // for other servers on the same file
constexpr const char* IsNewer = "it was written by a newer version of the game";

}  // namespace

Database::Database(const std::filesystem::path& file)
    : _name(file.empty() ? ":memory:" : std::filesystem::absolute(file)), _file(nullptr, sqlite3_close) {
    if (!file.empty())
        MakePrivateFile();
    sqlite3* opened = nullptr;
    const int result = sqlite3_open_v2(_name.c_str(), &opened, SQLITE_OPEN_READWRITE, nullptr);
    _file.reset(opened);
    Check(result);
    sqlite3_busy_timeout(opened, TimeoutMilliseconds);

    // These checks come before anything is written to the file.
    if (One<std::string>("PRAGMA quick_check(1)") != "ok")
        Fail("it is damaged");
    if (One<bool>("SELECT count(*) > 0 AND sum(name = 'versions') = 0 FROM sqlite_schema").value())
        Fail("it belongs to another program");

    // The busy timeout doesn't always apply to this statement.
    const auto beginLog = [&] { return sqlite3_exec(opened, "PRAGMA journal_mode = WAL", {}, {}, {}); };
    for (int waited = 0; beginLog() == SQLITE_BUSY && waited < TimeoutMilliseconds;)
        waited += sqlite3_sleep(10);
    Check(sqlite3_errcode(opened));
    Run("PRAGMA synchronous = FULL");  // answered requests survive a power cut
    Transact([&] { Run("CREATE TABLE IF NOT EXISTS versions (service TEXT PRIMARY KEY, steps INTEGER)"); });
}

Database::~Database() = default;

// Makes the file readable by its owner only. SQLite's side files inherit this.
void Database::MakePrivateFile() const {
    namespace fs = std::filesystem;
    fs::create_directories(fs::path(_name).parent_path());
    if (const int made = ::open(_name.c_str(), O_CREAT | O_EXCL | O_CLOEXEC, 0600); made >= 0)
        ::close(made);
    else if (errno != EEXIST)
        Fail(std::strerror(errno));
    if (!fs::is_regular_file(_name))
        Fail("it is not a file");
    fs::permissions(_name, fs::perms::group_all | fs::perms::others_all, fs::perm_options::remove);
}

void Database::DefineTables(const std::string& service, std::initializer_list<Sql> steps) {
    _services.push_back(service);
    Transact([&] {
        const auto taken =
            One<std::size_t>("SELECT steps FROM versions WHERE service = ?", service).value_or(0);
        if (taken > steps.size())
            Fail(IsNewer);
        if (taken == steps.size())
            return;
        for (const Sql& step : std::span(steps).subspan(taken))
            Check(sqlite3_exec(_file.get(), step.Text, {}, {}, {}));
        Run("REPLACE INTO versions VALUES (?, ?)", service, steps.size());
    });
}

void Database::RefuseUnknownTables() {
    for (const std::string& service : All<std::string>("SELECT service FROM versions"))
        if (std::ranges::count(_services, service) == 0)
            Fail(IsNewer);
}

void Database::Transact(const std::function<void()>& work) {
    const bool isNested = !sqlite3_get_autocommit(_file.get());
    Run(isNested ? Sql("SAVEPOINT part") : Sql("BEGIN IMMEDIATE"));
    try {
        work();
        Run(isNested ? Sql("RELEASE part") : Sql("COMMIT"));
    } catch (...) {
        // May fail: on a full disk, SQLite has rolled back already.
        sqlite3_exec(_file.get(), isNested ? "ROLLBACK TO part; RELEASE part" : "ROLLBACK", {}, {}, {});
        throw;
    }
}

int Database::Execute(Sql sql, std::initializer_list<Cell> values,
                      const std::function<void(const std::vector<Cell>&)>& onRow) {
    Statement& kept = _statements.try_emplace(sql.Text, nullptr, sqlite3_finalize).first->second;
    if (sqlite3_stmt* made = nullptr; !kept) {
        Check(sqlite3_prepare_v2(_file.get(), sql.Text, -1, &made, nullptr));
        kept.reset(made);
    }
    const Statement running(kept.get(), sqlite3_reset);
    sqlite3_stmt* const statement = running.get();

    if (int(values.size()) != sqlite3_bind_parameter_count(statement))
        throw std::logic_error(fmt::format("{} values don't fit {}", values.size(), sql.Text));
    for (int place = 1; const Cell& value : values) {
        if (const auto* const number = std::get_if<std::int64_t>(&value))
            Check(sqlite3_bind_int64(statement, place++, *number));
        else if (const auto* const text = std::get_if<std::string>(&value))
            Check(sqlite3_bind_text(statement, place++, text->data(), int(text->size()), SQLITE_STATIC));
        else
            Check(sqlite3_bind_null(statement, place++));
    }

    int result = 0;
    while ((result = sqlite3_step(statement)) == SQLITE_ROW && onRow) {
        std::vector<Cell> cells(sqlite3_column_count(statement));
        for (int i = 0; i < int(cells.size()); ++i) {
            if (sqlite3_column_type(statement, i) == SQLITE_INTEGER)
                cells[i] = std::int64_t(sqlite3_column_int64(statement, i));
            else if (const unsigned char* const text = sqlite3_column_text(statement, i))
                cells[i] = std::string(text, text + sqlite3_column_bytes(statement, i));
        }
        onRow(cells);
    }
    Check(result);
    return sqlite3_changes(_file.get());
}

std::int64_t Database::CountChanges() const {
    return sqlite3_total_changes64(_file.get());
}

void Database::Check(int result) const {
    if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB)
        Fail("it is damaged");
    if (result != SQLITE_OK && result != SQLITE_DONE)
        Fail(sqlite3_errmsg(_file.get()));
}

void Database::Fail(std::string_view reason) const {
    throw std::runtime_error(fmt::format("{} can't be used: {}", _name, reason));
}

}  // namespace bingo
