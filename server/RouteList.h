#pragma once
#include "online/request/Route.h"

namespace bingo {

// Describes a route for people: "POST /login takes LoginUserRequest {email: text, …} and gives …"
std::string DescribeRoute(const RouteEntry& route);

std::string ListRoutes();  // sorted by path, then the records that the routes use

}  // namespace bingo
