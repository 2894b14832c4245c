#pragma once
#include <span>

#include "foundation/Routine.h"
#include "store/screen/StoreTiles.h"

namespace bingo {

// A kind of tile that gives something for nothing.
struct FreeTile {
    const char* PoolKey;
    bool (*IsDue)();
};
std::span<const FreeTile> GetFreeTiles();  // the first comes before the packs, the others after the offers

// Diamonds for an advert, so many times a day.
class BingoStoreItemWatchAd : public IBingoStoreItem {
  public:
    static bool IsDue();
    bool IsValid() const override { return IsDue(); }
    void OnButtonActivate() override;
};

// Diamonds for connecting with the network, once.
class BingoStoreItemFacebookConnect : public IBingoStoreItem {
  public:
    static bool IsDue();
    bool IsValid() const override { return IsDue(); }
    void OnButtonActivate() override;
};

// Diamonds for a like of the game's page, once.
class BingoStoreItemFacebookLike : public IBingoStoreItem {
  public:
    static bool IsDue();
    bool IsValid() const override { return IsDue(); }
    void OnButtonActivate() override;
};

// From the advert to its diamonds. The store stays open below it.
struct BingoStoreWatchAdFlow {
    Routine<> Do();
};

}  // namespace bingo
