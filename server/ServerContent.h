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

using ItemAmounts = Map<std::int64_t, std::int32_t>;  // by item definition id
using Translations = Map<std::string, Text>;  // by locale; other locales get the text in DefaultLocale

struct WeeklySale {
    std::int32_t FirstDay = 0;  // in UTC; 1 is Monday
    std::int32_t Days = 0;
};

// A list of packs for sale. Its meta is for the game.
struct ServerCatalog {
    Text Name;
    std::optional<WeeklySale> Weekly;
    Value Meta;
};

// A product for sale. Without Takes it costs money.
struct ServerPack {
    Text Catalog;
    Text Product;
    std::int64_t Transaction = 0;  // id for the transaction made from Takes and Gives
    ItemAmounts Takes;
    ItemAmounts Gives;
    bool IsVisible = true;
    Value Meta;
};

// A code that players type to get items.
struct ServerCode {
    Text Key;
    ItemAmounts Gives;
    bool IsOnceInAll = false;  // for the first player only, not once per account
    std::optional<Date> End;
};

// A news entry. A changed one needs a new id, or running games keep the old one.
struct ServerNews {
    static constexpr auto DefaultLocale = "en-US";

    std::int64_t Id = 0;
    std::int32_t Priority = 0;
    Text Tag;  // "social" is hidden from children
    std::optional<Date> Begin, End;
    Text Image;
    Text Link;
    Map<std::string, BnNewsfeedTextContentDto> Texts;  // by their locale
};

// A link that a notification can carry. It redeems the code.
struct ServerDeepLink {
    Text Key;
    Text Code;
};

// Players log in as seats. Residents are simulated, and so are outsiders once they accept an invitation.
ENUM(NeighbourRole, Outsider, Resident, Seat)

// A person in the stand-in social network.
struct ServerNeighbour {
    Text Id;
    Text Name, Surname;
    Text Face;  // a Name in content/network/pictures.csv
    NeighbourRole Role{};
    Text InvitedBy;                        // id of somebody who has invited this person already
    double Stars = 0;                      // skill; an outsider with 0 never accepts an invitation
    std::optional<std::int64_t> UpToRoom;  // the last room played; absent if all are
};

// The bonus on the map, and what it pays.
struct ServerBonus {
    std::int32_t IntervalSeconds = 0;
    std::int64_t Transaction = 0;
    std::int32_t AdvertSeconds = 0;  // time after a claim in which an advert pays once more; 0 for never
    std::int64_t AdvertTransaction = 0;
};

// A gift from the operators, once for each account.
struct ServerOperatorGift {
    std::int64_t Id = 0;
    std::int64_t Gift = 0;  // id of its definition
    Translations Messages;
    std::int32_t Cards = 0;  // if not 0, gives this many cards for sending the gift, instead of the gift
};

// What a resident does besides answering mail.
struct ServerResidentGifts {
    Text Resident;
    ItemAmounts Stock;  // owned at the start
    bool SendsDiamonds = false;
    bool AsksForDiamonds = false;
    bool GivesLastItem = false;
    bool AsksForSpare = false;
    Translations Says, Asks;  // sent with a gift, and with a request
};

// Rules of the bank, in diamonds.
struct BankRules {
    std::int64_t StartQuantity = 0;
    std::int64_t MaxQuantity = 0;
    std::int64_t ForEachCard = 0;  // added for each card of a reported story match
};

// A task that a daily challenge may have.
struct ChallengeTask {
    Text Type;  // a BnRequirementType that the game counts
    std::int64_t Quantity = 0;
    std::int64_t AfterRoom = 0;  // room to win before it can appear
};

// The tables of content/services that aren't part of the static data. A service adds here what it needs.
struct ServerTables {
    ItemAmounts StartingItems;
    ItemAmounts ReportableGains;            // gains that a client may report; match reports renew them
    List<std::int64_t> ClientTransactions;  // ids that /runitx may run
    Map<std::string, Text> HealthCheckConfig;
    std::int32_t MinClientVersion = 0;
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
    std::int32_t OldestChild = 0;  // in years; must equal the game's "coppa.AgeThreshold"
    ServerBonus Bonus;
    BankRules Bank;
    List<ChallengeTask> ChallengeTasks;
};

// A room of the story or of an event. Only rooms of the story have costs, FirstWin and LaterWin.
struct ServerRoom {
    static constexpr std::int32_t CardNumbers[] = {1, 2, 4};

    std::int64_t Id = 0;
    std::int64_t ChapterId = 0;
    ItemAmounts FirstWin;  // instead of LaterWin
    ItemAmounts LaterWin;
    BnMatchTuningDto Untuned;                          // as designers state it, before bingo-rooms
    std::map<std::int32_t, BnMatchTuningDto> Matches;  // by the number of cards
    std::map<std::int32_t, List<ItemTxParamDto>> Costs;
};

// Everything that designers write for the services, combined and checked. See content/services/README.md.
class ServerContent {
  public:
    // Reads services/, tuning/ and events/. A mistake in the first two throws, with its place. An event with
    // a mistake is left out.
    explicit ServerContent(const std::filesystem::path& folder);
    static const std::shared_ptr<const ServerContent>& Shipped();  // beside the program, read once

    // Return null if there is none.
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
