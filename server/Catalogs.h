#pragma once
#include "online/records/Iap.h"
#include "server/Services.h"

namespace bingo {

// Those that are asked for, but for the unknown ones and those that the client holds as they are now.
GetCatalogsResponse GetCatalogs(const Services& services, const List<CatalogUID>& wanted);
List<PurchaseItemTxDto> GetAllPacks(const Services& services);

}  // namespace bingo
