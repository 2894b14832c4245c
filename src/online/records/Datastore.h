#pragma once
#include "online/request/Route.h"

namespace bingo {

// Texts that the services store for each player, by key. Administrators can access the texts of any player.

struct SetKeyValueDto {
    Text k;
    Text v;
};
struct SetKeysResponse {};
struct SetKeysRequest {
    using Route = Post<"/datastore/set", SetKeysResponse>;
    List<SetKeyValueDto> kvps;
};

struct GetKeyValueDto {
    Text k;
    Text v;
    std::int64_t lastModifiedOn = 0;
};
struct GetKeysResponse {
    List<GetKeyValueDto> kvps;
};
struct GetKeysRequest {
    using Route = Post<"/datastore/get", GetKeysResponse>;
    List<Text> keys;
};

struct DeleteKeysResponse {};
struct DeleteKeysRequest {
    using Route = Post<"/datastore/del", DeleteKeysResponse>;
    List<Text> keys;
};

struct SetKeyValueAdminDto {
    Text k;
    Text v;
};
struct SetKeysAdminResponse {};
struct SetKeysAdminRequest {
    using Route = Post<"/datastore/admin/set", SetKeysAdminResponse, Access::Admin>;
    List<SetKeyValueAdminDto> kvps;
    Text user_id;
};

struct GetKeyValueAdminDto {
    Text k;
    Text v;
    Text lastModifiedOn;
};
struct GetKeysAdminResponse {
    List<GetKeyValueAdminDto> kvps;
};
struct GetKeysAdminRequest {
    using Route = Post<"/datastore/admin/get", GetKeysAdminResponse, Access::Admin>;
    Text user_id;
    List<Text> keys;
};

struct DeleteKeysAdminResponse {};
struct DeleteKeysAdminRequest {
    using Route = Post<"/datastore/admin/del", DeleteKeysAdminResponse, Access::Admin>;
    Text user_id;
    List<Text> keys;
};

struct GetKeyListingAdminResponse {
    List<Text> keys;
};
struct GetKeyListingAdminRequest {
    using Route = Post<"/datastore/admin/ls", GetKeyListingAdminResponse, Access::Admin>;
    Text user_id;
};

}  // namespace bingo
