#include <gtest/gtest.h>

#include <algorithm>

#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "online/records/BnCommon.h"
#include "online/records/BnGacha.h"
#include "platform/sdk/PaymentStandIn.h"
#include "server/events/EventContent.h"

// What the game sells and pays, in diamonds. Nothing that costs diamonds may pay back more of them, and every
// pack must hold what it claims.

namespace bingo {
namespace {

constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY, Treats = BnItemDefId::TREATS,
                       Spins = BnItemDefId::SPIN;

const ServerContent& Shipped() {
    return *ServerContent::Shipped();
}

int AmountOf(const ItemAmounts& items, std::int64_t itemDefId) {
    const auto* const amount = items.Find(itemDefId);
    return amount ? *amount : 0;
}

const ServerPack* FindPack(const std::string& product) {
    return FindBy(Shipped().Tables.Packs, &ServerPack::Product, product);
}

std::vector<const ServerPack*> PacksOf(std::string_view catalog) {
    std::vector<const ServerPack*> packs;
    for (const ServerPack& pack : Shipped().Tables.Packs)
        if (pack.Catalog == catalog)
            packs.push_back(&pack);
    return packs;
}

// Values treats at the price of the most popular pack.
double ValueOfTreats(double count) {
    const ServerPack& popular = *FindPack("com.itemtx.treats20");
    return count * AmountOf(popular.Takes, Diamonds) / AmountOf(popular.Gives, Treats);
}

double ValueOf(const ServerPack& pack) {
    return AmountOf(pack.Gives, Diamonds) + ValueOfTreats(AmountOf(pack.Gives, Treats));
}

// Returns the price in dollars or, for packs that aren't sold for money, in diamonds.
double PriceOf(const ServerPack& pack) {
    static const auto prices = FromTable<PaymentStandIn::Price>(
        ReadFile(SOURCE_DIR "/content/Builtin/Data/StandInProducts.csv").value(), "the prices");
    const auto* const price = FindBy(prices, &PaymentStandIn::Price::ProductId, pack.Product);
    return price ? price->Amount : AmountOf(pack.Takes, Diamonds);
}

// Returns the regular price per diamond, from the largest pack in the store that isn't worth more than this
// one.
double RegularRate(const ServerPack& pack) {
    const std::vector<const ServerPack*> packs = PacksOf(pack.Takes.empty() ? "diamonds" : "treats");
    double rate = PriceOf(*packs.front()) / ValueOf(*packs.front());
    for (const ServerPack* const regular : packs)
        if (ValueOf(*regular) <= ValueOf(pack))
            rate = PriceOf(*regular) / ValueOf(*regular);
    return rate;
}

// Returns a pack's percentage, or 0.
double GetPercent(const Value& list, std::size_t index) {
    const auto* const entries = list.As<List<Value>>();
    return entries && index < entries->size() ? (*entries)[index].ValueOr(0.0) : 0;
}

// Expects at least bonusPercent more for the same price, and at least discountPercent off for the same items.
void ExpectClaims(const ServerPack& pack, double regularRate, double bonusPercent, double discountPercent) {
    const double rate = PriceOf(pack) / ValueOf(pack) * 0.9999;  // 20 % isn't exact as a double
    EXPECT_GE((regularRate / rate - 1) * 100, bonusPercent) << pack.Product.c_str();
    EXPECT_GE((1 - rate / regularRate) * 100, discountPercent) << pack.Product.c_str();
}

}  // namespace

// The player can't sell collection items, so they count as nothing.
TEST(Balance, APaidSpinPaysLessThanItCosts) {
    const auto priceOf = [](const char* setting) {
        for (const BnSettingDto& row : Shipped().StaticData->bnSetting)
            if (row.name == setting)
                return -Shipped().GetLines(std::stoll(row.value)).at(0).outChangeQuantity;
        throw std::runtime_error(setting);
    };
    for (const auto& [layout, sections] :
         BnGachaTools::WheelLayoutCollection(Shipped().StaticData->bnGachaItem)) {
        const int price = priceOf(layout == GachaCollectionWheelOffset::CHARACTER ? "GachaWheelTxLocked"
                                                                                  : "GachaWheelTxSecondary");
        double sum = 0;
        for (const BnGachaItemDto& section : sections)
            sum += section.itemDefId == Diamonds ? section.quantity
                   : section.itemDefId == Treats ? ValueOfTreats(section.quantity)
                   : section.itemDefId == Spins  ? section.quantity * price
                                                 : 0;
        EXPECT_LT(sum / sections.size(), price) << layout;
    }
}

// Leaves out the prizes for ranks, which are paid once and can be won on the free run too.
TEST(Balance, APaidEventRunPaysNoMoreThanItCosts) {
    for (const auto& event : Shipped().Events) {
        const BnEventPropertiesDto& rules = event->Properties;
        if (rules.EntryCosts.empty())
            continue;
        double pay = AmountOf(event->RoomPays, Diamonds) * double(event->Rooms.size());
        for (const BnItemQuantityDto& prize : rules.RewardItems)
            pay += prize.ItemDefId == Diamonds ? prize.Quantity : 0;
        const double minutesAhead = (event->RivalMinutes.Least + event->RivalMinutes.Most) / 2.0;
        for (const BnItemQuantityDto& prize : rules.RewardItemsBonus)
            pay += prize.Quantity * minutesAhead / rules.BonusRewardInterval;
        EXPECT_LE(pay, rules.EntryCosts[0].Quantity) << rules.Name.c_str();
    }
}

TEST(Balance, DiamondsCannotBuyDiamonds) {
    for (const ServerPack& pack : Shipped().Tables.Packs)
        EXPECT_FALSE(AmountOf(pack.Takes, Diamonds) > 0 && AmountOf(pack.Gives, Diamonds) > 0)
            << pack.Product.c_str();
}

TEST(Balance, StorePacksHoldWhatTheyClaim) {
    const ServerPack& smallest = *PacksOf("diamonds").front();
    for (const char* const catalog : {"diamonds", "diamonds-sale"})
        for (const ServerPack* const pack : PacksOf(catalog))
            ExpectClaims(*pack, PriceOf(smallest) / ValueOf(smallest), pack->Meta["bonusPercent"].ValueOr(0),
                         0);
    for (const ServerPack* const onSale : PacksOf("diamonds-sale"))
        for (const ServerPack* const pack : PacksOf("diamonds"))
            EXPECT_TRUE(PriceOf(*pack) > PriceOf(*onSale) || ValueOf(*pack) < ValueOf(*onSale))
                << onSale->Product.c_str() << " is no better than " << pack->Product.c_str();
    for (const ServerPack* const pack : PacksOf("treats-sale")) {
        const ServerPack& regular = *FindPack(pack->Meta["baseSku"].ValueOr(""));
        EXPECT_EQ(pack->Meta["baseCost"].ValueOr(0), PriceOf(regular)) << pack->Product.c_str();
        ExpectClaims(*pack, PriceOf(regular) / ValueOf(regular), 0, pack->Meta["discountPercent"].ValueOr(0));
    }
}

TEST(Balance, OffersHoldWhatTheyClaim) {
    int offerCount = 0;
    for (const ServerCatalog& catalog : Shipped().Tables.Catalogs) {
        if (catalog.Meta["offer"].IsNull())
            continue;
        const Value& popup = catalog.Meta["popup"];
        const std::vector<const ServerPack*> packs = PacksOf(std::string(catalog.Name));
        ++offerCount;
        for (std::size_t i = 0; i < packs.size(); ++i) {
            const double bonus = GetPercent(popup["bonus"], i), discount = GetPercent(popup["discount"], i);
            if (const ServerPack* const worth = FindPack(popup["baseSku"].ValueOr(""))) {
                EXPECT_GE(ValueOf(*packs[i]), ValueOf(*worth)) << catalog.Name.c_str();
                EXPECT_GE((1 - PriceOf(*packs[i]) / PriceOf(*worth)) * 100, discount) << catalog.Name.c_str();
            } else {
                ExpectClaims(*packs[i], RegularRate(*packs[i]), bonus, discount);
            }
        }
    }
    EXPECT_GT(offerCount, 0);
}

// The game compares with the cost of the last room won, but the next one may cost more.
TEST(Balance, OffersDiamondsWhenTheNextRoomIsTooExpensive) {
    const List<ServerCatalog>& catalogs = Shipped().Tables.Catalogs;
    const auto offer = std::ranges::find(catalogs, "offer-low-diamonds", &ServerCatalog::Name);
    ASSERT_NE(offer, catalogs.end());
    const double factor = offer->Meta["offer"]["thresholdFactor"].ValueOr(0.0);
    const auto priceOf = [](const ServerRoom& room) { return -room.Costs.at(2).at(0).outChangeQuantity; };
    const std::vector<ServerRoom>& rooms = Shipped().Rooms;
    for (std::size_t won = 4; won < rooms.size(); ++won) {
        const int next = priceOf(rooms[won]);
        const double isLowBelow = factor * priceOf(rooms[won - 1]);
        EXPECT_GE(isLowBelow, next) << "room " << won + 1 << " is too dear after the one before";
        EXPECT_LT(isLowBelow, 2 * next) << "room " << won + 1 << " is too cheap after the one before";
    }
}

}  // namespace bingo
