#pragma once
#include "online/records/Datastore.h"
#include "online/request/RequestFactory.h"

namespace bingo {

// Texts that the services store for the player, by key.
class DatastoreClient {
  public:
    explicit DatastoreClient(RequestFactory& factory) : _factory(factory) {}

    auto SetKeys(List<SetKeyValueDto> values) { return _factory.Call(SetKeysRequest{values}); }
    auto GetKeys(List<Text> keys) { return _factory.Call(GetKeysRequest{keys}); }
    auto DeleteKeys(List<Text> keys) { return _factory.Call(DeleteKeysRequest{keys}); }

  private:
    RequestFactory& _factory;
};

// The stored texts of any player, for administrators.
class DatastoreAdminClient {
  public:
    explicit DatastoreAdminClient(RequestFactory& factory) : _factory(factory) {}

    auto SetKeys(Text userId, List<SetKeyValueAdminDto> values) {
        return _factory.Call(SetKeysAdminRequest{values, userId});
    }
    auto GetKeys(Text userId, List<Text> keys) { return _factory.Call(GetKeysAdminRequest{userId, keys}); }
    auto DeleteKeys(Text userId, List<Text> keys) {
        return _factory.Call(DeleteKeysAdminRequest{userId, keys});
    }
    auto GetKeyListing(Text userId) { return _factory.Call(GetKeyListingAdminRequest{userId}); }

  private:
    RequestFactory& _factory;
};

}  // namespace bingo
