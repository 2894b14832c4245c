#pragma once
#include "online/request/Route.h"

namespace bingo {

// What travels on a route, for people: "POST /login takes LoginUserRequest {email: text, …} and gives …"
std::string DescribeRoute(const RouteEntry& route);

std::string ListRoutes();  // by path, and then the records that they have in common

}  // namespace bingo
