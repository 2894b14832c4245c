#include "server/social/Neighbours.h"

#include <algorithm>

#include "foundation/saving/Bytes.h"
#include "foundation/saving/Hash.h"

namespace bingo {
namespace {

constexpr int TokenDays = 60;

std::string HashOf(std::string_view token) {
    return ToHexString(Sha256Hash(token));
}

bool Has(const auto& texts, std::string_view text) {
    return std::ranges::any_of(texts, [text](std::string_view other) { return other == text; });
}

}  // namespace

Neighbours::Neighbours(Services& services)
    : _db(services.Db), _clock(services.Time), _people(services.Content->Tables.Neighbours) {
    _db.DefineTables("neighbours", {R"(
        CREATE TABLE neighbourTokens (hash TEXT PRIMARY KEY, person TEXT, expiry INTEGER) WITHOUT ROWID;
        CREATE TABLE neighboursJoined (person TEXT PRIMARY KEY) WITHOUT ROWID;
        CREATE TABLE neighbourMessages (id INTEGER PRIMARY KEY, isRequest INTEGER, sender TEXT, time INTEGER,
                                        message TEXT);
        CREATE TABLE neighbourInvitations (sender TEXT, recipient TEXT))"});
}

std::optional<std::string> Neighbours::FindOwner(std::string_view token) {
    const auto id = _db.One<std::string>("SELECT person FROM neighbourTokens WHERE hash = ? AND expiry >= ?",
                                         HashOf(token), _clock.UtcNow());
    return id && Find(*id) ? id : std::nullopt;
}

std::string Neighbours::GetFirstName(std::string_view id) {
    const ServerNeighbour* const person = Find(id);
    return person ? person->Name : Text();
}

Neighbours::Ids Neighbours::GetOthers(std::string_view id, bool usesGame) {
    Ids ids;
    for (const ServerNeighbour& person : _people)
        if (person.Id != id && UsesGame(person) == usesGame)
            ids.push_back(person.Id);
    return Find(id) ? ids : Ids();
}

Neighbours::Ids Neighbours::GetInvited(std::string_view id) {
    return _db.All<std::string>("SELECT recipient FROM neighbourInvitations WHERE sender = ?", id);
}

Neighbours::Ids Neighbours::GetInviters(std::string_view id) {
    Ids ids =
        _db.All<std::string>("SELECT DISTINCT sender FROM neighbourInvitations WHERE recipient = ?", id);
    if (const ServerNeighbour* const person = Find(id); person && !person->InvitedBy.empty())
        ids.insert(ids.begin(), person->InvitedBy);
    return ids;
}

const ServerNeighbour* Neighbours::Find(std::string_view id) const {
    return FindBy(_people, &ServerNeighbour::Id, id);
}

bool Neighbours::UsesGame(const ServerNeighbour& person) {
    return person.Role == NeighbourRole::Resident ||
           _db.One<int>("SELECT 1 FROM neighboursJoined WHERE person = ?", person.Id);
}

neighbours::Login Neighbours::LogIn(std::string_view seatId) {
    const ServerNeighbour* const seat = Find(seatId);
    if (!seat || seat->Role != NeighbourRole::Seat)
        throw Refusal(ApplicationCode::HttpForbidden, "There is no such seat");
    const Date now = _clock.UtcNow();
    const neighbours::Login login{seat->Id, MakeSecret(), now + std::chrono::days(TokenDays)};
    _db.Run("DELETE FROM neighbourTokens WHERE expiry < ?", now);
    _db.Run("INSERT INTO neighbourTokens VALUES (?, ?, ?)", HashOf(login.token), login.id, login.expiry);
    _db.Run("REPLACE INTO neighboursJoined VALUES (?)", login.id);
    return login;
}

neighbours::Login Neighbours::Renew(const std::string& token) {
    const Date expiry = _clock.UtcNow() + std::chrono::days(TokenDays);
    _db.Run("UPDATE neighbourTokens SET expiry = ? WHERE hash = ?", expiry, HashOf(token));
    return {FindOwner(token).value(), token, expiry};
}

void Neighbours::LogOut(std::string_view token) {
    _db.Run("DELETE FROM neighbourTokens WHERE hash = ?", HashOf(token));
}

Neighbours::People Neighbours::GetRecipients(std::string_view senderId, const neighbours::Message& message) {
    if (!std::ranges::all_of(message.to, [&](const Text& id) { return id != senderId && Find(id); }))
        throw Refusal(ApplicationCode::HttpBadRequest, "One of the recipients is not a friend of the sender");
    const auto isLetThrough = [&](const ServerNeighbour& person) {
        return Has(message.filters, "all") ||
               Has(message.filters, UsesGame(person) ? "app_users" : "app_non_users");
    };

    People recipients;
    for (const ServerNeighbour& person : _people) {
        const bool isMeant = message.to.empty() ? isLetThrough(person) : Has(message.to, person.Id);
        if (isMeant && person.Id != senderId && !Has(message.excludeIds, person.Id) &&
            std::ssize(recipients) < message.maxRecipients.value_or(INT32_MAX))
            recipients.push_back(&person);
    }
    return recipients;
}

// Saves a message. A request also invites its recipients; outsiders whose skill (Stars) is above 0 accept at
// once.
Neighbours::Sent Neighbours::Send(const std::string& senderId, bool isRequest, neighbours::Message message) {
    const People recipients = GetRecipients(senderId, message);
    if (isRequest && recipients.empty())
        throw Refusal(ApplicationCode::HttpBadRequest, "The request is for nobody");
    message.to.clear();
    for (const ServerNeighbour* const person : recipients) {
        message.to.push_back(person->Id);
        if (isRequest)
            _db.Run("INSERT INTO neighbourInvitations VALUES (?, ?)", senderId, person->Id);
        if (isRequest && person->Role == NeighbourRole::Outsider && person->Stars > 0)
            _db.Run("REPLACE INTO neighboursJoined VALUES (?)", person->Id);
    }
    const Date now = _clock.UtcNow();
    const auto id =
        _db.One<std::int64_t>("INSERT INTO neighbourMessages VALUES (NULL, ?, ?, ?, ?) RETURNING id",
                              isRequest, senderId, now, message);
    return {*id, isRequest, senderId, now, message};
}

std::vector<Neighbours::Sent> Neighbours::GetSent() {
    std::vector<Sent> sent;
    for (const auto& row : _db.All<std::int64_t, bool, std::string, Date, neighbours::Message>(
             "SELECT id, isRequest, sender, time, message FROM neighbourMessages ORDER BY id DESC"))
        sent.push_back(std::make_from_tuple<Sent>(row));
    return sent;
}

AccessToken LogInAs(Services& services, std::string_view seatName) {
    const ServerNeighbour* const seat =
        FindBy(services.Content->Tables.Neighbours, &ServerNeighbour::Name, seatName);
    const neighbours::Login login = Neighbours::Of(services).LogIn(seat ? seat->Id : Text());
    SettleResidents(services);
    return {login.id, login.token};
}

}  // namespace bingo
