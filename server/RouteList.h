#pragma once
#include "online/request/Route.h"

namespace bingo {

// Describes a route for people: "GET /deeplink/{ukey} takes ClickRequest {ukey: text} and gives …"
std::string DescribeRoute(const RouteEntry& route);

std::string ListRoutes();  // sorted by path, then the records that the routes use

}  // namespace bingo
