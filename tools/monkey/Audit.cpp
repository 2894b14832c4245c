#include "tools/monkey/Audit.h"

#include <fmt/ranges.h>
#include <malloc.h>
#include <sqlite3.h>

#include "foundation/saving/Files.h"
#include "online/clients/ItemTxClient.h"
#include "platform/sdk/PaymentStandIn.h"
#include "player/BingoOnlineManager.h"
#include "player/InventoryTools.h"
#include "player/User.h"
#include "server/Services.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

namespace bingo {
namespace {

void CountObjects(const SceneObject& object, Growth::Figures& figures) {
    ++figures.Objects;
    std::map<std::string, std::int64_t> kinds{{"components", std::ssize(object.Components())}};
    for (const auto& child : object.Children()) {
        CountObjects(*child, figures);
        if (object.Name != "SceneObjectPool")
            ++kinds[GetKind(*child)];
    }
    for (const auto& [kind, count] : kinds)
        if (count > 1) {
            std::int64_t& most = figures.Kinds[GetKind(object) + "/" + kind];
            most = std::max(most, count);
        }
}

// Returns the heap in use, without the server's database, which is on the same heap.
std::int64_t CountBytes() {
#if __has_feature(address_sanitizer)
    const std::size_t all = __sanitizer_get_current_allocated_bytes();
#else
    const struct mallinfo2 heap = ::mallinfo2();
    const std::size_t all = heap.uordblks + heap.hblkhd;
#endif
    return std::int64_t(all) - ::sqlite3_memory_used();
}

}  // namespace

void CheckItems(Cage& cage) {
    const auto compare = [](const std::string& what, std::int64_t own, std::int64_t stored) {
        if (own != stored)
            throw Fault{fmt::format("at rest {} is {}, but the server says {}", what, own, stored)};
    };
    for (const auto& item : BingoService::Online->Cache()->itemDefs) {
        const ItemInstanceDto stored = cage.Server().Items.Get(cage.UserId(), item.id);
        compare(fmt::format("the quantity of item {}", item.id), cage.Owned(item.id), stored.quantity);
        compare(fmt::format("the level of item {}", item.id), BingoService::InventoryTools->GetLevel(item.id),
                stored.level);
    }
    compare("the progress", BingoService::User->GetProgress(),
            cage.Server().Users.GetRecord(cage.UserId()).level);
}

void CheckPurchases(Cage& cage) {
    std::multiset<std::string> paid, credited;
    const std::string journal = ReadFile(cage.Data / PaymentStandIn::JournalName).value_or("[]");
    for (const PaymentStandIn::Payment& payment : FromJson<List<PaymentStandIn::Payment>>(journal))
        paid.insert(payment.Order.OrderId);
    for (const std::string& order : cage.Server().Db.All<std::string>("SELECT id FROM purchases"))
        credited.insert(order);
    if (paid != credited)
        throw Fault{fmt::format("{} orders were paid, but {} credited", paid.size(), credited.size())};
}

Growth::Figures Growth::Measure(Scene& stage) {
    Figures figures{.Listeners = ListenerTally::Count,
                    .Routines = stage.Routines.CountStarted() - stage.Routines.CountCompleted(),
                    .Kilobytes = CountBytes() / 1024};
    CountObjects(stage.Root, figures);
    return figures;
}

void Growth::Check(const Figures& figures) {
    for (auto& [name, floors] : _floors)
        if (name.find('/') != name.npos && !figures.Kinds.contains(name))
            floors.clear();
    for (const auto& [kind, count] : figures.Kinds)
        Follow(kind, count, MaxRisesOfKind, false);

    const bool hasMoreObjects = figures.Objects > _mostObjects;
    _mostObjects = std::max(_mostObjects, figures.Objects);
    Follow("listeners", figures.Listeners, MaxRisesOfSum, hasMoreObjects);
    Follow("routines", figures.Routines, MaxRisesOfSum, hasMoreObjects);
    Follow("kilobytes", figures.Kilobytes / KilobytesOfRise * KilobytesOfRise, MaxRisesOfSum, hasMoreObjects);
}

void Growth::Follow(const std::string& name, std::int64_t figure, std::size_t maxRises, bool mayRise) {
    std::vector<std::int64_t>& floors = _floors[name];
    if (mayRise && !floors.empty())
        floors.pop_back();
    std::erase_if(floors, [&](std::int64_t floor) { return floor >= figure; });
    floors.push_back(figure);
    if (floors.size() > maxRises + 1)
        throw Fault{fmt::format("ever more {}: {}", name, fmt::join(floors, ", "))};
}

}  // namespace bingo
