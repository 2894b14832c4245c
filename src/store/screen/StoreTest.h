#pragma once
#include <gmock/gmock.h>

#include "main/GameTest.h"
#include "main/Look.h"
#include "online/records/BnCommon.h"
#include "online/records/Iap.h"
#include "store/screen/PopupStore.h"
#include "store/screen/PurchaseResultPopups.h"

namespace bingo {

// The whole game, with all offers available once room 3 is won.
class StoreTest : public GameTest {
  protected:
    static constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY, Treats = BnItemDefId::TREATS;

    StoreTest() {
        Settings.Config["Offers_MinProgress"] = Settings.Config["Offers_LowFundsMinProgress"] = "3";
        Settings.Config["Offers_PostLoad"] = "1";
        // Independent of the offers in the shipped settings.
        Settings.Config["Catalog_OfferStarter"] = R"("offer-starter")";
        Settings.Config["Catalog_OfferProgression"] = R"("offer-progression")";
        Settings.Config["Catalog_OfferSale"] = R"("offer-sale")";
        Settings.Config["Catalog_OfferLowHard"] = R"("offer-low-diamonds")";
        Settings.Config["Catalog_OfferLowSoft"] = R"("offer-low-treats")";
        Settings.Config["Catalog_OfferHelp"] = R"("offer-help")";
    }

    Result OpenStore(StoreGroup group = StoreGroup::Diamonds) {
        BingoPopup::ShowStore(group);
        return WaitForTiles();
    }
    Result WaitForTiles() {
        const Result isThere = PlayUntil([] { return Top<PopupStore>() && !Top<PopupStore>()->IsLoading(); });
        PlayFor(0.5);  // the tiles slide in
        return isThere;
    }
    static std::vector<std::string> Tiles(const Ref<StoreShelf>& shelf) {
        std::vector<std::string> names;
        for (const SceneObject* const tile : shelf->Tiles->Items())
            names.push_back(tile->Name.substr(tile->Name.rfind('.') + 1));
        return names;
    }
    // Reads a pack: its amounts and prices with their currencies, and whatever advertises it.
    std::string Face(const char* name) {
        static const std::set<std::string> Signs{"diamond", "treat", "price-strike"};
        std::string seen;
        for (const Widget* const widget : Find(name).FindAllBelow<Widget>()) {
            const auto* const sprite = dynamic_cast<const Sprite*>(widget);
            const bool isSign = sprite && Signs.contains(sprite->Image);
            const std::string part = isSign ? sprite->Image : GetText(*widget);
            if (widget->Object().IsActive() && !part.empty())
                seen += (seen.empty() ? "" : " ") + part;
        }
        return seen;
    }
    Result CloseSuccess() {  // closes the popup of one received item
        const Result isShown = WaitFor<PopupPurchaseSuccess>();
        return isShown ? TapOn("Popup_PurchaseSuccess/ButtonOk") : isShown;
    }

    // Changes each catalog that the next start receives.
    void AlterCatalogs(std::function<void(CatalogEntryDto&)> change) {
        Network.Alter<StartIapSystemRequest>([change](StartIapSystemResponse& response) {
            std::ranges::for_each(response.catalogsResponse->catalogs, change);
        });
    }
};

}  // namespace bingo
