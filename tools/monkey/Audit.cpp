#include "tools/monkey/Audit.h"

#include <malloc.h>
#include <sqlite3.h>

#include "foundation/saving/Files.h"
#include "online/clients/ItemTxClient.h"
#include "platform/sdk/PaymentStandIn.h"
#include "player/BingoOnlineManager.h"
#include "server/Services.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

namespace bingo {
namespace {

std::int64_t CountObjects(const SceneObject& object) {
    std::int64_t count = 1 + std::ssize(object.Components());
    for (const auto& child : object.Children())
        count += CountObjects(*child);
    return count;
}

// Without what the server keeps, which lies in the same heap.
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
    for (const auto& item : BingoService::Online->Cache()->itemDefs)
        if (cage.Owned(item.id) != cage.Stored(item.id))
            throw Fault{fmt::format("at rest he has {} of item {}, but the server says {}",
                                    cage.Owned(item.id), item.id, cage.Stored(item.id))};
}

void CheckPurchases(Cage& cage) {
    std::multiset<std::string> paid, credited;
    const std::string journal = ReadFile(cage.Data / PaymentStandIn::JournalName).value_or("[]");
    for (const PaymentStandIn::Payment& payment : FromJson<List<PaymentStandIn::Payment>>(journal))
        paid.insert(payment.Order.OrderId);
    for (const std::string& order : cage.Server().Db.All<std::string>("SELECT id FROM purchases"))
        credited.insert(order);
    if (paid != credited)
        throw Fault{fmt::format("he has paid {} orders, and {} are credited", paid.size(), credited.size())};

    // Counted where the goods are given.
    for (const auto& [userId, orders] :
         cage.Server().Db.All<std::int64_t, int>("SELECT user, count(*) FROM purchases GROUP BY user"))
        if (const int given = cage.Server().Users.GetRecord(userId).purchaseCount; given != orders)
            throw Fault{fmt::format("the goods of {} orders were given {} times", orders, given)};
}

Growth::Figures Growth::Measure(Scene& stage) {
    return {.Objects = CountObjects(stage.Root),
            .Routines = stage.Routines.CountStarted() - stage.Routines.CountCompleted(),
            .Kilobytes = CountBytes() / 1024};
}

void Growth::Check(const Figures& figures, double now) {
    struct Kind {
        std::int64_t Figures::* Figure;
        const char* Name;
        int Slack;  // what is no rise yet
    };
    constexpr Kind Kinds[] = {{&Figures::Objects, "objects", 50},
                              {&Figures::Routines, "routines", 0},
                              {&Figures::Kilobytes, "kilobytes", 50}};

    const bool isNewPeriod = !_periodEnd || now >= *_periodEnd;
    for (const auto& [figure, name, slack] : Kinds) {
        if (isNewPeriod) {
            _rises.*figure = _least.*figure > _leastBefore.*figure + slack ? _rises.*figure + 1 : 0;
            if (_rises.*figure > MostRises)
                throw Fault{fmt::format("the {} have grown for hours, to {}", name, _least.*figure)};
            _leastBefore.*figure = _least.*figure;
        }
        _least.*figure = isNewPeriod ? figures.*figure : std::min(_least.*figure, figures.*figure);
    }
    if (isNewPeriod)
        _periodEnd = now + PeriodSeconds;
}

}  // namespace bingo
