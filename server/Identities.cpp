#include "server/Identities.h"

namespace bingo {

Identities::Identities(Database& db) : _db(db) {
    db.DefineTables("identities", {R"(
        CREATE TABLE identities (provider TEXT, id TEXT, user INTEGER, PRIMARY KEY (provider, id),
                                 UNIQUE (user, provider)) WITHOUT ROWID;
        CREATE TABLE unlinked (user INTEGER, provider TEXT, id TEXT, PRIMARY KEY (user, provider, id))
            WITHOUT ROWID)"});
}

std::optional<std::int64_t> Identities::FindUser(std::string_view provider, std::string_view id) {
    return _db.One<std::int64_t>("SELECT user FROM identities WHERE provider = ? AND id = ?", provider, id);
}

Text Identities::GetId(std::int64_t userId, std::string_view provider) {
    return _db.One<Text>("SELECT id FROM identities WHERE user = ? AND provider = ?", userId, provider)
        .value_or(Text());
}

void Identities::Link(std::int64_t userId, std::string_view provider, std::string_view id) {
    _db.Run("REPLACE INTO identities VALUES (?, ?, ?)", provider, id, userId);
    _db.Run("DELETE FROM unlinked WHERE user = ? AND provider = ? AND id = ?", userId, provider, id);
}

bool Identities::Unlink(std::int64_t userId, std::string_view provider) {
    const auto id = _db.One<std::string>(
        "DELETE FROM identities WHERE user = ? AND provider = ? RETURNING id", userId, provider);
    if (id)
        _db.Run("REPLACE INTO unlinked VALUES (?, ?, ?)", userId, provider, *id);
    return id.has_value();
}

bool Identities::HasUnlinked(std::int64_t userId, std::string_view provider, std::string_view id) {
    return _db
        .One<int>("SELECT 1 FROM unlinked WHERE user = ? AND provider = ? AND id = ?", userId, provider, id)
        .has_value();
}

}  // namespace bingo
