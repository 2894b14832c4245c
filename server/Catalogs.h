#pragma once
#include "online/records/Iap.h"
#include "server/Services.h"

namespace bingo {

// Returns the wanted catalogs that exist and differ from the client's.
GetCatalogsResponse GetCatalogs(const Services& services, const List<CatalogUID>& wanted);
List<PurchaseItemTxDto> GetAllPacks(const Services& services);

}  // namespace bingo
