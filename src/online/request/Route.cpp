#include "online/request/Route.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(NoResponse)

std::vector<RouteEntry>& Routes() {
    static std::vector<RouteEntry> routes;
    return routes;
}

}  // namespace bingo
