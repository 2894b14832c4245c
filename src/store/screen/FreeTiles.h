#pragma once
#include <span>

#include "foundation/Routine.h"
#include "store/screen/StoreTiles.h"

namespace bingo {

// A kind of tile with a free reward.
struct FreeTile {
    const char* PoolKey;
    bool (*IsDue)();
};
std::span<const FreeTile> GetFreeTiles();  // the first comes before the packs, the others after the offers

// Diamonds for watching an advert, a limited number of times a day.
class BingoStoreItemWatchAd : public IBingoStoreItem {
  public:
    static bool IsDue();
    bool IsValid() const override { return IsDue(); }
    void OnButtonActivate() override;
};

// Diamonds for connecting to the social network, once.
class BingoStoreItemFacebookConnect : public IBingoStoreItem {
  public:
    static bool IsDue();
    bool IsValid() const override { return IsDue(); }
    void OnButtonActivate() override;
};

// Diamonds for liking the game's page, once.
class BingoStoreItemFacebookLike : public IBingoStoreItem {
  public:
    static bool IsDue();
    bool IsValid() const override { return IsDue(); }
    void OnButtonActivate() override;
};

// Shows an advert, then grants its diamonds. The store stays open below.
struct BingoStoreWatchAdFlow {
    Routine<> Do();
};

}  // namespace bingo
