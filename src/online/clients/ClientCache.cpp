#include "online/clients/ClientCache.h"

#include "online/records/Account.h"

namespace bingo {
namespace {

constexpr auto CacheHashKey = "cachehashofallstoredtablesofoneuser01";  // stored caches depend on it

std::int64_t ToUserId(const Text& text) {
    const std::optional<std::int64_t> id = text.IsAbsent() ? 0 : FromText<std::int64_t>(text);
    return id ? *id : throw std::invalid_argument("A user's id is a number, not \"" + text + "\"");
}

}  // namespace

ClientCache::ClientCache(const Text& userId, const std::filesystem::path& saveToPath)
    : _userId(ToUserId(userId)), _files(saveToPath) {}

void ClientCache::OnUserLogin(const LoginResponse& login) {
    _userId = ToUserId(login.user->id);
}

std::optional<ClientCache::CacheHash> ClientCache::LoadCacheHash() const {
    return Load<CacheHash>(CacheHashKey);
}

void ClientCache::SaveCacheHash(const CacheHash& cacheHash) {
    CacheHash merged = LoadCacheHash().value_or(cacheHash);
    for (const auto& [table, hash] : cacheHash)
        merged[table] = hash;
    Save(CacheHashKey, merged);
}

}  // namespace bingo
