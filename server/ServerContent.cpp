#include "server/ServerContent.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/Hash.h"
#include "online/records/BnTxProgramParser.h"
#include "platform/system/Resources.h"
#include "server/ItemKinds.h"
#include "server/RoomFiles.h"
#include "server/events/EventContent.h"

namespace bingo {

// What designers write in a short form. It becomes rows of the static data, and rooms.
namespace stated {

struct Item {
    std::int64_t Id = 0;
    Text Name;  // the key of its text; hidden if empty
    List<std::int64_t> Tags;
    std::int32_t Max = INT32_MAX;
};
struct Transaction {
    std::int64_t Id = 0;
    std::int64_t Tag = 0;
    ItemAmounts Takes;
    ItemAmounts Gives;
    std::int64_t Mark = 0;  // item that marks it as run, so that it runs only once
};
struct Character {
    std::int64_t Id = 0;
    List<std::int64_t> Items;
};
struct Tables {
    List<Item> Items;
    List<Transaction> Transactions;
    List<Character> Characters;
    ItemAmounts RescuePays;
    ItemAmounts CollectionItemCosts;
    std::int32_t RoomsInChapter = 0;
    ItemAmounts FirstWin;
    ItemAmounts LaterWin;
};
struct Room : BnMatchTuningDto {
    Text Note;               // for the next designer
    std::int32_t Price = 0;  // for two cards
    List<std::int64_t> Gives;
};

}  // namespace stated

FIELDS(stated::Item, Id, Name, Tags, Max)
FIELDS(stated::Transaction, Id, Tag, Takes, Gives, Mark)
FIELDS(stated::Character, Id, Items)
FIELDS(stated::Tables, Items, Transactions, Characters, RescuePays, CollectionItemCosts, RoomsInChapter,
       FirstWin, LaterWin)
FIELDS(stated::Room, BASE(BnMatchTuningDto), Note, Price, Gives)
FIELDS(WeeklySale, FirstDay, Days)
FIELDS(ServerCatalog, Name, Weekly, Meta)
FIELDS(ServerPack, Catalog, Product, Transaction, Takes, Gives, IsVisible, Meta)
FIELDS(ServerCode, Key, Gives, IsOnceInAll, End)
FIELDS(ServerNews, Id, Priority, Tag, Begin, End, Image, Link, Texts)
FIELDS(ServerDeepLink, Key, Code)
FIELDS(ServerNeighbour, Id, Name, Surname, Face, Role, InvitedBy, Stars, UpToRoom)
FIELDS(ServerBonus, IntervalSeconds, Transaction, AdvertSeconds, AdvertTransaction)
FIELDS(ServerOperatorGift, Id, Gift, Messages, Cards)
FIELDS(ServerResidentGifts, Resident, Stock, SendsDiamonds, AsksForDiamonds, GivesLastItem, AsksForSpare,
       Says, Asks)
FIELDS(BankRules, StartQuantity, MaxQuantity, ForEachCard)
FIELDS(ChallengeTask, Type, Quantity, AfterRoom)
FIELDS(ServerTables, StartingItems, ReportableGains, ClientTransactions, HealthCheckConfig, MinClientVersion,
       IsInMaintenance, Catalogs, Packs, Codes, News, DeepLinks, Neighbours, OperatorGifts, ResidentGifts,
       StreakPolicies, StreakDays, StreakFriendBonuses, OldestChild, Bonus, Bank, ChallengeTasks)

namespace {

constexpr std::int32_t StarCount = 3;

template <class Row>
std::set<std::int64_t> IdsOf(const List<Row>& rows) {
    std::set<std::int64_t> ids;
    for (const Row& row : rows)
        ids.insert(row.id);
    return ids;
}

class ContentReader {
  public:
    ContentReader(ServerContent& content, const std::filesystem::path& folder)
        : _content(content), _data(*content.StaticData), _folder(folder) {}

    void Read() {
        const ContentFiles::Record records[] = {&_data, &_content.Tables, &_stated};
        for (const std::filesystem::path& file : ListFiles(_folder / "services"))
            if (file.extension() == ".json")
                _files.Merge(file, records);
        if (_stated.RoomsInChapter < 1)
            throw std::runtime_error((_folder / "services").string() + ": no file tells RoomsInChapter");

        AddEach("Items", _stated.Items, &ContentReader::AddItem);
        AddEach("Transactions", _stated.Transactions, &ContentReader::AddStatedTransaction);
        AddEach("Characters", _stated.Characters, &ContentReader::AddCharacter);
        AddEach("Catalogs", _content.Tables.Catalogs, &ContentReader::CheckCatalog);
        AddEach("Packs", _content.Tables.Packs, &ContentReader::AddPack);
        AddEach("News", _content.Tables.News, &ContentReader::CheckNews);
        AddEach("DeepLinks", _content.Tables.DeepLinks, &ContentReader::CheckDeepLink);
        AddEach("Neighbours", _content.Tables.Neighbours, &ContentReader::CheckNeighbour);
        AddEach("OperatorGifts", _content.Tables.OperatorGifts, &ContentReader::CheckOperatorGift);
        AddEach("ResidentGifts", _content.Tables.ResidentGifts, &ContentReader::CheckResidentGifts);
        AddEach("ChallengeTasks", _content.Tables.ChallengeTasks, &ContentReader::CheckChallengeTask);
        AddEach("bnBehaviourTree", _data.bnBehaviourTree, &ContentReader::AddBehaviour);
        AddEach("Rooms", _roomFiles.Read<stated::Room>(_files), &ContentReader::AddRoom);
        CheckIds();

        // Sends tables without rows as empty lists, not as null.
        for (const MemberEntry& table : TypeOf<BnStaticDataDto>().Fields)
            if (const Elements* const rows = table.Type->Elements; rows && rows->IsAbsent(table.In(&_data)))
                rows->Clear(table.In(&_data), false);
        _data.format = BnStaticDataDto::FormatCurrent;
        _data.version = static_cast<std::int32_t>(XxHashEx::Hash(ToJson(_data)) % INT32_MAX) + 1;
    }

  private:
    template <class Row>
    void AddEach(const char* table, const List<Row>& rows, void (ContentReader::*add)(const Row&)) {
        for (std::size_t i = 0; i < rows.size(); ++i)
            _files.CheckRow(table, i, [&] { (this->*add)(rows[i]); });
    }

    void CheckNews(const ServerNews& news) {
        Require(std::ranges::count(_content.Tables.News, news.Id, &ServerNews::Id) == 1,
                fmt::format("there are two news {}", news.Id));
        Require(news.Texts.Find(ServerNews::DefaultLocale),
                fmt::format("it has no text in {}", ServerNews::DefaultLocale));
    }

    void CheckDeepLink(const ServerDeepLink& link) {
        Require(std::ranges::count(_content.Tables.Codes, link.Code, &ServerCode::Key) > 0,
                "there is no code " + link.Code);
    }

    void AddItem(const stated::Item& item) {
        Require(!_content.FindItem(item.Id), fmt::format("there is an item {} already", item.Id));
        _data.itemDefs.push_back({.id = item.Id,
                                  .name = std::string(item.Name),
                                  .desc = "",
                                  .hidden = item.Name.empty(),
                                  .maxQuantity = item.Max,
                                  .isStackable = true,
                                  .meta = ""});
        for (const std::int64_t tag : item.Tags)
            _data.itemDef_itemDefTags.push_back({item.Id, tag});
    }

    // Adds a line to the last transaction. The line requires only the quantity that it takes.
    ItemTxParamDto& AddLine(std::int64_t itemDefId, std::int32_t change) {
        List<ItemTxParamDto>& lines = _data.itemTxParams;
        return lines.emplace_back(ItemTxParamDto{.id = std::ssize(lines) + 1,
                                                 .itemTx_id = _data.itemTxs.back().id,
                                                 .in_ItemDef_id = itemDefId,
                                                 .inMinQuantity = std::max(-change, 0),
                                                 .inMaxQuantity = INT32_MAX,
                                                 .outChangeQuantity = change,
                                                 .inMaxLevel = INT32_MAX});
    }
    void AddTransaction(const stated::Transaction& transaction, std::int64_t itemDefId) {
        const std::int64_t id = transaction.Id;
        Require(!_content.FindTransaction(id), fmt::format("there is a transaction {} already", id));
        _data.itemTxs.push_back({.id = id, .itemDef_id = itemDefId, .version = 1});
        if (transaction.Tag != 0)
            _data.itemTx_itemTxTags.push_back({id, transaction.Tag});
        for (const auto& [amounts, sign] :
             {std::pair(&transaction.Takes, -1), std::pair(&transaction.Gives, 1)})
            for (const auto& [item, amount] : *amounts) {
                Require(amount > 0,
                        fmt::format("the amount of item {} is {}, expected 1 or more", item, amount));
                AddLine(item, sign * amount);
            }
        if (transaction.Mark != 0)
            AddLine(transaction.Mark, 1).inMaxQuantity = 0;
    }
    void AddStatedTransaction(const stated::Transaction& transaction) { AddTransaction(transaction, 0); }

    void CheckNeighbour(const ServerNeighbour& person) {
        const auto count = [this](const Text& id) {
            return std::ranges::count(_content.Tables.Neighbours, id, &ServerNeighbour::Id);
        };
        Require(!person.Id.empty() && count(person.Id) == 1, "expected an Id that no other neighbour has");
        Require(!person.Name.empty() && !person.Face.empty(), "expected a Name and a Face");
        Require(person.InvitedBy.empty() || count(person.InvitedBy) == 1, "InvitedBy is not a neighbour");
        Require(person.Role != NeighbourRole::Resident || person.Stars > 0, "a resident needs Stars");
    }

    void CheckOperatorGift(const ServerOperatorGift& gift) {
        const auto count =
            std::ranges::count(_content.Tables.OperatorGifts, gift.Id, &ServerOperatorGift::Id);
        Require(gift.Gift != 0 && count == 1, "expected a Gift, and an Id that no other has");
        CheckTranslations(gift.Messages, "Messages");
    }

    void CheckResidentGifts(const ServerResidentGifts& habits) {
        Require(std::ranges::count(_content.Tables.Neighbours, habits.Resident, &ServerNeighbour::Id) == 1,
                "Resident is not a neighbour");
        CheckTranslations(habits.Says, "Says");
        CheckTranslations(habits.Asks, "Asks");
    }

    void CheckTranslations(const Translations& texts, std::string_view member) {
        Require(texts.empty() || texts.ContainsKey(ServerNews::DefaultLocale),
                fmt::format("expected {} among the {}", ServerNews::DefaultLocale, member));
    }

    void CheckChallengeTask(const ChallengeTask& task) {
        Require(!task.Type.empty() && task.Quantity > 0, "expected a Type and a Quantity of 1 or more");
    }

    // Each tree is also a behaviour with the same id, unless a row of bnBehaviour has that. Written rows come
    // last, as the game finds the last one of a name.
    void AddBehaviour(const BnBehaviourTreeDto& tree) {
        List<BnBehaviourDto>& rows = _data.bnBehaviour;
        if (!FindBy(rows, &BnBehaviourDto::id, tree.id))
            rows.insert(rows.begin(), {.id = tree.id, .tree_bnBehaviourTree_id = tree.id, .name = tree.name});
    }

    void CheckCatalog(const ServerCatalog& catalog) {
        Require(!catalog.Name.empty() &&
                    std::ranges::count(_content.Tables.Catalogs, catalog.Name, &ServerCatalog::Name) == 1,
                "expected a Name that no other catalog has");
        const auto isOfWeek = [](int day) { return day >= 1 && day <= 7; };
        Require(!catalog.Weekly || (isOfWeek(catalog.Weekly->FirstDay) && isOfWeek(catalog.Weekly->Days)),
                "expected FirstDay and Days from 1 to 7");
    }

    // A pack for money has a free transaction, so clients must never run it.
    void AddPack(const ServerPack& pack) {
        ServerTables& tables = _content.Tables;
        Require(std::ranges::count(tables.Catalogs, pack.Catalog, &ServerCatalog::Name) > 0,
                "there is no catalog " + pack.Catalog);
        Require(!pack.Product.empty() &&
                    pack.Product.find_first_of("_ABCDEFGHIJKLMNOPQRSTUVWXYZ") == Text::npos &&
                    std::ranges::count(tables.Packs, pack.Product, &ServerPack::Product) == 1,
                "expected a Product that no other pack has, in lower case and without _");
        const bool costsItems = pack.Product.starts_with(BnPurchaseSkuBundle::ItemTx);
        Require(costsItems != pack.Takes.empty(),
                "a pack Takes something if its Product begins with com.itemtx., and only then");
        Require(std::ranges::count(tables.ClientTransactions, pack.Transaction) == 0,
                "its transaction must not be in ClientTransactions");
        AddTransaction({pack.Transaction, costsItems ? BnItemTxTag::TreatPackPurchase : BnItemTxTag::Earn,
                        pack.Takes, pack.Gives},
                       0);
        if (costsItems)
            tables.ClientTransactions.push_back(pack.Transaction);
    }

    void AddCharacter(const stated::Character& character) {
        using Offset = BnItemTxIdOffset;
        const std::int64_t id = character.Id, number = _characterCount++;
        Require(id == BnItemDefIdOffset::CHARACTER_OFFSET + number,
                "characters count from 3000, without gaps");
        AddItem({id, fmt::format("BN_CN_{}", id), {BnItemDefTag::Character}, 1});
        _data.itemDefs.back().maxLevel = 1;  // level 1 is rescued
        AddTransaction(
            {.Id = Offset::CharacterFoundOffset + number, .Tag = BnItemTxTag::CharacterUnlock, .Mark = id},
            id);

        for (const std::int64_t item : character.Items)
            AddCollectionItem(item);
        const std::int64_t rescue = Offset::CharacterRescueOffset + number;
        AddTransaction({.Id = rescue, .Tag = BnItemTxTag::CharacterRescue, .Gives = _stated.RescuePays}, id);
        for (const std::int64_t item : character.Items)
            AddLine(item, 0).inMinQuantity = 1;  // the rescue requires the item, but doesn't take it
        ItemTxParamDto& found = AddLine(id, 0);
        found.inMinQuantity = found.outChangeLevel = 1;
        found.inMaxLevel = 0;
        _content.Tables.ClientTransactions.push_back(rescue);
    }

    void AddCollectionItem(std::int64_t id) {
        using Offset = BnItemTxIdOffset;
        Require(IsCollectionItem(id), fmt::format("a collection item is {}, expected 4000 to 4999", id));
        const std::int64_t number = id - BnItemDefIdOffset::COLLECTION_OFFSET;
        const std::int64_t gift = Offset::CollectionGiftOffset + number;
        const std::int64_t purchase = Offset::CollectionPurchaseOffset + number;
        const Text name = fmt::format("BN_IN_{}", id);
        ItemAmounts one;
        one[id] = 1;

        AddItem({id, name, {BnItemDefTag::Collection}});
        AddTransaction({gift, BnItemTxTag::CollectionGift, {}, one}, id);
        AddTransaction({Offset::CollectionRemoveOffset + number, BnItemTxTag::CollectionRemove, one}, id);
        _data.itemTxParams.back().inMinQuantity = 2;  // the last one can't be given away
        AddTransaction({purchase, BnItemTxTag::CollectionPurchase, _stated.CollectionItemCosts, one}, id);
        _content.Tables.ClientTransactions.push_back(purchase);
        _data.giftDefs.push_back({.id = id,
                                  .name = name,
                                  .itemDef_id = id,
                                  .quantity = 1,
                                  .onReceiptRecipient_itemTx_id = gift,
                                  .meta = ""});
    }

    void AddRoom(const stated::Room& stated) {
        Require(stated.Price > 0, "Price is missing");

        const std::int64_t id = std::ssize(_content.Rooms) + 1;
        ServerRoom& room = _content.Rooms.emplace_back(_roomFiles.MakeRoom(id, stated));
        room.ChapterId = (id - 1) / _stated.RoomsInChapter + 1;
        room.LaterWin = _stated.LaterWin;
        const BnRequirementDto& requirement = stated.Requirements[0];
        _data.bnRoomRequirement.push_back(
            {id, requirement.Type, static_cast<std::int32_t>(requirement.Quantity)});
        _data.bnRoom.push_back(
            {id, room.ChapterId, id, AddPattern(stated.BingoPattern), AddPattern(stated.BlockerPattern)});
        AddItem({BnItemDefIdOffset::STAR_OFFSET + id,
                 "BN_ItemDef_P_200000",
                 {BnItemDefTag::Playerstat},
                 StarCount});

        for (const std::int64_t item : stated.Gives) {
            ++room.FirstWin[item];
            if (IsCollectionItem(item))
                ++room.LaterWin[item];  // won again, as spare items can be given away
            if (IsCollectionItem(item) || IsCharacter(item))
                _data.bnRoomReward.push_back({item, id});
        }
        // These come last, as the result of a match shows only the first four rewards.
        for (const auto& [item, quantity] : _stated.FirstWin)
            room.FirstWin[item] += quantity;
        for (const std::int32_t cardNumber : ServerRoom::CardNumbers)
            AddMatch(room, cardNumber, (stated.Price * cardNumber + 1) / 2);
    }

    std::optional<std::int64_t> AddPattern(const List<std::int32_t>& entries) {
        if (entries.empty())
            return std::nullopt;
        _data.bnSquarePattern.push_back({std::ssize(_data.bnSquarePattern) + 1, entries});
        return _data.bnSquarePattern.back().id;
    }

    void AddMatch(ServerRoom& room, std::int32_t cardNumber, std::int32_t price) {
        const std::string program = fmt::format("DEBIT({},{})", BnItemDefId::SOFT_CURRENCY, price);
        _data.bnRoomCost.push_back({room.Id, cardNumber, "", program});
        room.Costs[cardNumber] = BnTxProgramParser::Parse(program);

        if (cardNumber == 2 && room.Matches.contains(2))  // the game uses one row per room
            _data.bnRoomTuning.push_back({room.Id, cardNumber, ToJson(room.Matches[2].StarThresholds)});
    }

    void CheckIds() const {
        const auto check = [this](const char* what, const auto& rows,
                                  std::initializer_list<std::pair<const char*, const char*>> members) {
            const std::set<std::int64_t> known = IdsOf(rows);
            for (const auto& [table, member] : members)
                _files.CheckIds(table, member, known, what);
        };
        check("item", _data.itemDefs,
              {{"StartingItems", ""},
               {"ReportableGains", ""},
               {"RescuePays", ""},
               {"CollectionItemCosts", ""},
               {"FirstWin", ""},
               {"LaterWin", ""},
               {"Rooms", "Gives"},
               {"Transactions", "Takes"},
               {"Transactions", "Gives"},
               {"Transactions", "Mark"},
               {"Packs", "Takes"},
               {"Packs", "Gives"},
               {"Codes", "Gives"},
               {"ResidentGifts", "Stock"},
               {"bnPowerPlay", "characterId"},
               {"bnGachaItem", "itemDefId"},
               {"giftDefs", "itemDef_id"},
               {"giftDefs", "unlockedBy_itemDef_id"}});
        check("transaction", _data.itemTxs,
              {{"ClientTransactions", ""},
               {"StreakDays", "reward_itemTx_id"},
               {"StreakDays", "repairStreak_itemTx_id"},
               {"StreakDays", "watchAdBonus_itemTx_id"},
               {"StreakFriendBonuses", "itemTx_id"},
               {"Bonus", "Transaction"},
               {"Bonus", "AdvertTransaction"},
               {"giftDefs", "onReceiptRecipient_itemTx_id"},
               {"giftDefs", "onReceiptSender_itemTx_id"}});
        check("item tag", _data.itemDefTags, {{"Items", "Tags"}});
        check("transaction tag", _data.itemTxTags, {{"Transactions", "Tag"}});
        check("gift", _data.giftDefs,
              {{"giftThrottles", "giftDef_id"},
               {"OperatorGifts", "Gift"},
               {"giftBacks", "in_giftDef_id"},
               {"giftBacks", "out_giftDef_id"}});
        check("power play", _data.bnPowerPlay, {{"Rooms", "PowerPlayMeter.PowerPlayIds"}});
        check("behaviour", _data.bnBehaviour,
              {{"bnPowerPlay", "behaviourId"}, {"bnTutorial", "behaviourId"}});
        check("tree", _data.bnBehaviourTree,
              {{"bnBehaviour", "tree_bnBehaviourTree_id"}, {"bnBehaviour", "blackboard_bnBehaviourTree_id"}});
        std::set<std::int64_t> blockers = IdsOf(_data.bnBehaviourTree);
        blockers.insert(0);  // no blocker
        _files.CheckIds("Rooms", "BlockerPattern", blockers, "blocker");
        check("platform", _data.bnSocialPlatform, {{"bnSocialPlatformStatDef", "bnSocialPlatform_id"}});
        check("statistic", _data.bnSocialPlatformStatDef,
              {{"bnSocialPlatformStatMap", "bnSocialPlatformStatDef_id"}});
        check("room", _data.bnRoom, {{"bnTutorial", "roomId"}, {"bnGameplayTip", "roomId"}});
    }

    ServerContent& _content;
    BnStaticDataDto& _data;
    const std::filesystem::path& _folder;
    ContentFiles _files;
    const RoomFiles _roomFiles{_folder, _folder / "tuning"};
    stated::Tables _stated;
    std::int64_t _characterCount = 0;
};

}  // namespace

ServerContent::ServerContent(const std::filesystem::path& folder)
    : StaticData(std::make_shared<BnStaticDataDto>()) {
    ContentReader(*this, folder).Read();
    Events = ReadEvents(folder, *this);
}

const std::shared_ptr<const ServerContent>& ServerContent::Shipped() {
    static const auto content = std::make_shared<const ServerContent>(ContentFolder());
    return content;
}

const ItemDefDto* ServerContent::FindItem(std::int64_t itemDefId) const {
    return FindBy(StaticData->itemDefs, &ItemDefDto::id, itemDefId);
}

const ItemTxDto* ServerContent::FindTransaction(std::int64_t itemTxId) const {
    return FindBy(StaticData->itemTxs, &ItemTxDto::id, itemTxId);
}

const ServerRoom* ServerContent::FindRoom(std::int64_t roomId) const {
    return roomId >= 1 && roomId <= std::ssize(Rooms) ? &Rooms[roomId - 1] : nullptr;
}

List<ItemTxParamDto> ServerContent::GetLines(std::int64_t itemTxId) const {
    List<ItemTxParamDto> lines;
    for (const ItemTxParamDto& line : StaticData->itemTxParams)
        if (line.itemTx_id == itemTxId)
            lines.push_back(line);
    return lines;
}

}  // namespace bingo
