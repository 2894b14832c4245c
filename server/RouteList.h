#pragma once
#include "online/request/Route.h"

namespace bingo {

// "POST /gifts CollectGiftRequest {ids: [whole number]} -> …": what travels there, for people.
std::string DescribeRoute(const RouteEntry& route);

std::string ListRoutes();  // a line each, by path

}  // namespace bingo
