#include "server/Users.h"

#include "foundation/Random.h"
#include "foundation/saving/Bytes.h"
#include "foundation/saving/Hash.h"
#include "online/request/Authenticator.h"
#include "online/request/TamperProofing.h"

namespace bingo {
namespace {

// Sessions are stored by hash, so the time of a lookup reveals nothing about a token.
std::string HashOf(std::string_view token) {
    return ToHexString(Sha256Hash(token));
}

}  // namespace

bool ServerAccount::IsProvenBy(std::string_view proof) const {
    return IsSameSecret(proof, ToProof(Secret, Salt));
}

Users::Users(Database& db, const Clock& clock) : _db(db), _clock(clock) {
    db.DefineTables("users", {R"(
        CREATE TABLE users (id INTEGER PRIMARY KEY, secret TEXT, salt TEXT, created INTEGER, record TEXT);
        CREATE TABLE sessions (hash TEXT PRIMARY KEY, user INTEGER, expiry INTEGER) WITHOUT ROWID;
        CREATE INDEX sessionsOfUser ON sessions (user))",
                              "CREATE TABLE displayNames (user INTEGER PRIMARY KEY, name TEXT)"});
}

ServerAccount Users::Create() {
    ServerAccount account{.Secret = MakeSecret(), .Salt = MakeSecret(), .CreatedOn = _clock.UtcNow()};
    // Ids are random: if server.db is deleted, a new account must not be taken for a device's old one.
    do
        account.Id = SystemRandom().Range(100'000'000, 1'000'000'000);
    while (_db.Run("INSERT OR IGNORE INTO users VALUES (?, ?, ?, ?, ?)", account.Id, account.Secret,
                   account.Salt, account.CreatedOn, BnUserDto{.user_id = account.Id}) == 0);
    return account;
}

std::optional<ServerAccount> Users::Find(std::string_view userId) {
    const auto row = _db.One<std::int64_t, std::string, std::string, Date>(
        "SELECT id, secret, salt, created FROM users WHERE id = ?", FromText<std::int64_t>(userId));
    return row ? std::optional(std::make_from_tuple<ServerAccount>(*row)) : std::nullopt;
}

BnUserDto Users::GetRecord(std::int64_t userId) {
    return _db.One<BnUserDto>("SELECT record FROM users WHERE id = ?", userId).value();
}

void Users::SaveRecord(const BnUserDto& record) {
    _db.Run("UPDATE users SET record = ? WHERE id = ?", record, record.user_id);
}

std::string Users::GetDisplayName(std::int64_t userId) {
    return _db.One<std::string>("SELECT name FROM displayNames WHERE user = ?", userId).value_or("");
}

void Users::SetDisplayName(std::int64_t userId, std::string_view name) {
    _db.Run("REPLACE INTO displayNames VALUES (?, ?)", userId, name);
}

std::string Users::StartSession(std::int64_t userId) {
    const Date now = _clock.UtcNow(), expiry = now + *DurationFromText(ServerSession::Duration);
    const std::string token = MakeSecret();
    _db.Run("DELETE FROM sessions WHERE user = ? AND expiry < ?", userId, now);
    // A session that would last longer was started while the clock was ahead.
    _db.Run("UPDATE sessions SET expiry = ?1 WHERE user = ?2 AND expiry > ?1", expiry, userId);
    _db.Run("INSERT INTO sessions VALUES (?, ?, ?)", HashOf(token), userId, expiry);
    return token;
}

std::optional<ServerSession> Users::FindSession(std::string_view token) {
    const auto row =
        _db.One<std::int64_t, Date>("SELECT user, expiry FROM sessions WHERE hash = ?", HashOf(token));
    return row ? std::optional(std::make_from_tuple<ServerSession>(*row)) : std::nullopt;
}

void Users::EndSession(std::string_view token) {
    _db.Run("DELETE FROM sessions WHERE hash = ?", HashOf(token));
}

}  // namespace bingo
