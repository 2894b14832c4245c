#pragma once
#include <filesystem>
#include <map>

#include "foundation/fields/Value.h"
#include "online/records/BnMatch.h"
#include "online/records/BnNewsfeed.h"
#include "online/records/BnStaticData.h"
#include "online/records/DailyReward.h"

namespace bingo {

struct ServerEvent;

using ItemAmounts = Map<std::int64_t, std::int32_t>;  // by the id of an item's definition
using Translations = Map<std::string, Text>;          // by locale; the default one serves for all others

struct WeeklySale {
    std::int32_t FirstDay = 0;  // in UTC; 1 is Monday
    std::int32_t Days = 0;
};

// A list of what is for sale. Its meta is the game's to read.
struct ServerCatalog {
    Text Name;
    std::optional<WeeklySale> Weekly;
    Value Meta;
};

// What one product gives. It costs money, or what it takes.
struct ServerPack {
    Text Catalog;
    Text Product;
    std::int64_t Transaction = 0;  // the id of the one that is made of it
    ItemAmounts Takes;
    ItemAmounts Gives;
    bool IsVisible = true;
    Value Meta;
};

// A present for whoever types its key.
struct ServerCode {
    Text Key;
    ItemAmounts Gives;
    bool IsOnceInAll = false;  // else once for each account
    std::optional<Date> End;
};

// An entry of the news. A game never replaces one that it holds, so a changed one needs a new id.
struct ServerNews {
    static constexpr auto DefaultLocale = "en-US";

    std::int64_t Id = 0;
    std::int32_t Priority = 0;
    Text Tag;  // "social" is kept from children
    std::optional<Date> Begin, End;
    Text Image;
    Text Link;
    Map<std::string, BnNewsfeedTextContentDto> Texts;  // by their locale
};

// A link that a notification can carry. It redeems that code.
struct ServerDeepLink {
    Text Key;
    Text Code;
};

// A seat is for a player to take. A resident plays by himself, and an outsider once he has accepted an
// invitation.
ENUM(NeighbourRole, Outsider, Resident, Seat)

// Somebody in the stand-in social network.
struct ServerNeighbour {
    Text Id;
    Text Name, Surname;
    Text Face;  // a Name in content/network/pictures.csv
    NeighbourRole Role{};
    Text InvitedBy;                        // from the beginning
    double Stars = 0;                      // how well he plays. An outsider without any accepts no invitation
    std::optional<std::int64_t> UpToRoom;  // how far he has come; else through all
};

// The bonus on the map, and what it pays.
struct ServerBonus {
    std::int32_t IntervalSeconds = 0;
    std::int64_t Transaction = 0;
    std::int32_t AdvertSeconds = 0;  // for which an advert pays once more; 0: never
    std::int64_t AdvertTransaction = 0;
};

// What reaches each account once.
struct ServerOperatorGift {
    std::int64_t Id = 0;
    std::int64_t Gift = 0;  // its definition
    Translations Messages;
    std::int32_t Cards = 0;  // with any: not the gift, but so many gift cards to send it with
};

// What a resident does besides answering his mail.
struct ServerResidentGifts {
    Text Resident;
    ItemAmounts Stock;  // that he begins with
    bool SendsDiamonds = false;
    bool AsksForDiamonds = false;
    bool GivesLastItem = false;
    bool AsksForSpare = false;
    Translations Says, Asks;  // with a gift, and with a request
};

// In diamonds.
struct BankRules {
    std::int64_t StartQuantity = 0;
    std::int64_t MaxQuantity = 0;
    std::int64_t ForEachCard = 0;  // of a match that was reported
};

// Something that a daily challenge may ask for.
struct ChallengeTask {
    Text Type;  // a BnRequirementType that the game counts
    std::int64_t Quantity = 0;
    std::int64_t AfterRoom = 0;  // that he must have won to get it
};

// The tables of content/services that never leave the server. A service adds here what it needs.
struct ServerTables {
    ItemAmounts StartingItems;
    ItemAmounts ReportableGains;            // the most that a client may report between two match reports
    List<std::int64_t> ClientTransactions;  // those that /runitx runs
    Map<std::string, Text> HealthCheckConfig;
    std::int32_t LowestClientVersion = 0;
    bool IsInMaintenance = false;
    List<ServerCatalog> Catalogs;
    List<ServerPack> Packs;
    List<ServerCode> Codes;
    List<ServerNews> News;
    List<ServerDeepLink> DeepLinks;
    List<ServerNeighbour> Neighbours;
    List<ServerOperatorGift> OperatorGifts;
    List<ServerResidentGifts> ResidentGifts;
    List<DrPolicyDto> StreakPolicies;
    List<DrSequenceDto> StreakDays;
    List<DrFriendBonusDto> StreakFriendBonuses;
    std::int32_t OldestChild = 0;  // in years, as the game's "coppa.AgeThreshold"
    ServerBonus Bonus;
    BankRules Bank;
    List<ChallengeTask> ChallengeTasks;
};

// A room of the story, as content/tuning states it. One of an event has no price and no wins of its own.
struct ServerRoom {
    static constexpr std::int32_t CardNumbers[] = {1, 2, 4};

    std::int64_t Id = 0;
    std::int64_t ChapterId = 0;
    ItemAmounts FirstWin;  // all that it gives
    ItemAmounts LaterWin;
    BnMatchTuningDto Untuned;                          // without speed, stars and opponents
    std::map<std::int32_t, BnMatchTuningDto> Matches;  // by the number of cards
    std::map<std::int32_t, List<ItemTxParamDto>> Costs;
};

// All that designers tell the services, put together and checked. content/services/README.md tells how it is
// written.
class ServerContent {
  public:
    // The folder holds services/, tuning/ and events/. Throws with file and row when something in the first
    // two is wrong.
    explicit ServerContent(const std::filesystem::path& folder);
    static const std::shared_ptr<const ServerContent>& Shipped();  // beside the program, read once

    // Null when there is none.
    const ItemDefDto* FindItem(std::int64_t itemDefId) const;
    const ItemTxDto* FindTransaction(std::int64_t itemTxId) const;
    const ServerRoom* FindRoom(std::int64_t roomId) const;

    List<ItemTxParamDto> GetLines(std::int64_t itemTxId) const;

    std::shared_ptr<BnStaticDataDto> StaticData;  // for the game; its version is a hash of the rest, never 0
    ServerTables Tables;
    std::vector<ServerRoom> Rooms;  // from room 1 on
    std::vector<std::shared_ptr<const ServerEvent>> Events;
};

}  // namespace bingo
