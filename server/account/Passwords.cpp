#include "server/account/Passwords.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include "foundation/saving/Bytes.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/Hash.h"
#include "online/records/ExternalIdentity.h"

namespace bingo::Passwords {
namespace {

using namespace std::chrono_literals;

constexpr int MaxMisses = 5;
constexpr TimeSpan LetterWorksFor = 1h;

// In all languages of the game, so that every player can read it.
constexpr auto Letter = R"(To: {}
Subject: A new password for your garden

Password: {}

It works for an hour, and replaces your old one once you use it.
If you didn't ask for it, you can ignore this letter.

Voici un nouveau mot de passe pour votre jardin. Il vaut une heure et remplace l'ancien dès que vous l'utilisez.
Si vous ne l'avez pas demandé, vous pouvez ignorer cette lettre.

Esta es una contraseña nueva para tu jardín. Vale por una hora y reemplaza a la anterior en cuanto la uses.
Si no la pediste, puedes ignorar esta carta.
)";

// A password and a second one from a letter. One run of scrypt tries both, as they share salt and cost.
struct Stored {
    int Cost = 0;
    std::string Salt, Hash, SecondHash;
    Date SecondExpiry;
};

std::string HashOf(std::string_view password, const Stored& stored) {
    constexpr std::uint64_t BlockSize = 8, Lanes = 1, MaxMemory = 1 << 30;
    std::string hash(32, '\0');
    if (!EVP_PBE_scrypt(password.data(), password.size(), Unsigned(stored.Salt), stored.Salt.size(),
                        std::uint64_t(1) << stored.Cost, BlockSize, Lanes, MaxMemory, Unsigned(hash),
                        hash.size()))
        throw std::runtime_error("A password could not be hashed");
    return ToHexString(hash);
}

// Returns a salt but no hash for an unknown address, so that checking it takes equally long.
Stored Load(Services& services, std::string_view address) {
    const auto row = services.Db.One<int, std::string, std::string, std::string, Date>(
        "SELECT cost, salt, hash, secondHash, secondExpiry FROM passwords WHERE address = ?", address);
    return row ? std::make_from_tuple<Stored>(*row)
               : Stored{.Cost = services.Options.PasswordCost, .Salt = "of nobody"};
}

void Save(Services& services, std::string_view address, const Stored& stored) {
    services.Db.Run("REPLACE INTO passwords VALUES (?, ?, ?, ?, ?, ?)", address, stored.Cost, stored.Salt,
                    stored.Hash, stored.SecondHash, stored.SecondExpiry);
}

bool IsRight(Services& services, std::string_view address, std::string_view password) {
    const Stored stored = Load(services, address);
    const std::string hash = HashOf(password, stored);
    const TimeSpan left = stored.SecondExpiry - services.Time.UtcNow();  // too long if the clock was ahead
    const bool isSecond =
        IsSameSecret(hash, stored.SecondHash) && left > TimeSpan() && left <= LetterWorksFor;
    if (isSecond)
        Save(services, address, {.Cost = stored.Cost, .Salt = stored.Salt, .Hash = hash});
    return IsSameSecret(hash, stored.Hash) || isSecond;
}

}  // namespace

void DefineTables(Services& services) {
    services.Db.DefineTables("passwords", {R"(
        CREATE TABLE passwords (address TEXT PRIMARY KEY, cost INTEGER, salt TEXT, hash TEXT, secondHash TEXT,
                                secondExpiry INTEGER) WITHOUT ROWID;
        CREATE TABLE misses (address TEXT PRIMARY KEY, count INTEGER, last INTEGER) WITHOUT ROWID)"});
}

void Set(Services& services, std::string_view address, std::string_view password) {
    Stored stored{.Cost = services.Options.PasswordCost, .Salt = MakeSecret()};
    stored.Hash = HashOf(password, stored);
    Save(services, address, stored);
}

void Forget(Services& services, std::string_view address) {
    services.Db.Run("DELETE FROM passwords WHERE address = ?", address);
}

bool Check(Services& services, std::string_view address, std::string_view password) {
    Database& db = services.Db;
    const Date now = services.Time.UtcNow();
    const std::string key = ToHexString(Sha256Hash(address));  // hashed, since anything may be typed there
    // Drops old misses, and those counted while the clock was ahead.
    db.Run("DELETE FROM misses WHERE (count >= ? AND last <= ?) OR last <= ? OR last > ?", MaxMisses,
           now - 1min, now - 24h, now);
    const int misses = db.One<int>("SELECT count FROM misses WHERE address = ?", key).value_or(0);
    if (misses >= MaxMisses)
        return false;

    if (!IsRight(services, address, password)) {
        db.Run("REPLACE INTO misses VALUES (?, ?, ?)", key, misses + 1, now);
        return false;
    }
    db.Run("DELETE FROM misses WHERE address = ?", key);
    return true;
}

void SendLetter(Services& services, std::string_view address) {
    const std::string password = MakeSecret().substr(0, 14);
    Stored stored = Load(services, address);
    stored.SecondHash = HashOf(password, stored);
    stored.SecondExpiry = services.Time.UtcNow() + LetterWorksFor;
    const auto userId = services.Identities.FindUser(ExternalIdentityProvider::Email, address);
    if (!userId || services.Options.File.empty())
        return;

    Save(services, address, stored);
    // Named after the account, as an address may contain slashes. Only its latest letter is of any use.
    WritePrivateFile(services.Options.File.parent_path() / "outbox" / fmt::format("{}.txt", *userId),
                     fmt::format(Letter, address, password));
}

}  // namespace bingo::Passwords
