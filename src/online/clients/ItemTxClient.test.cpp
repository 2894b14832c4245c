#include "online/clients/ItemTxClient.h"

#include "foundation/saving/ThrowAwayFolder.h"
#include "online/clients/AccountClient.h"
#include "online/clients/ClientCache.h"
#include "online/request/RequestTest.h"

namespace bingo {
namespace {

using Ids = std::vector<std::int64_t>;

Ids IdsOf(const auto& records) {
    Ids ids;
    for (const auto* const record : records)
        ids.push_back(record->id);
    return ids;
}

class ItemTxClientTest : public RequestTest {
  protected:
    ItemTxClientTest() { Items.OnItemTxCacheUpdated.Add({this, &ItemTxClientTest::OnUpdated}); }
    void OnUpdated() { Updates.push_back(Items.GetItemDefQuantity(1000)); }

    void Start() { Start(Items); }
    void Start(ItemTxClient& items) {
        items.Start();
        Respond(R"({
            "itemDefs": [{"id": 1000, "name": "Diamond"}, {"id": 3000, "name": "Panda"}],
            "itemDef_itemDefTags": [{"itemDef_id": 1000, "itemDefTag_id": 5}],
            "itemTxs": [{"id": 1, "itemDef_id": 1000}, {"id": 2, "itemDef_id": 1000}, {"id": 3, "itemDefTag_id": 5}],
            "itemTx_itemTxTags": [{"itemTx_id": 1, "itemTxTag_id": 7}, {"itemTx_id": 1, "itemTxTag_id": 8},
                                  {"itemTx_id": 3, "itemTxTag_id": 7}],
            "itemTxParams": [{"id": 11, "itemTx_id": 1}, {"id": 21, "itemTx_id": 2}, {"id": 12, "itemTx_id": 1}],
            "userItemInstances": [{"id": 50, "itemDef_id": 1000, "quantity": 30, "changeNumber": 9},
                                  {"id": 51, "itemDef_id": 1000, "quantity": 4},
                                  {"id": 52, "itemDef_id": 77, "quantity": 1}]})");
    }
    static List<ItemInstanceDto> Instances(std::string_view json) {
        return FromJson<List<ItemInstanceDto>>(json);
    }

    ItemTxClient Items{Factory};
    std::vector<int> Updates;  // the diamonds at each update
};

TEST_F(ItemTxClientTest, IsEmptyBeforeTheStart) {
    EXPECT_FALSE(Items.IsInitialized());
    EXPECT_FALSE(Items.GetItemTxs());
    EXPECT_FALSE(Items.GetItemDef("Diamond"));
    EXPECT_FALSE(Items.HasItemDefTagId(1000, 5));
    EXPECT_FALSE(Items.GetFirstItemInstanceFromItemDefId(1000));
    EXPECT_TRUE(Items.GetItemTxParamsFromItemTxId(1).empty());
    EXPECT_TRUE(Items.GetItemTxsByItemTxTag(7).itemTxs.empty());

    Items.Start();
    EXPECT_EQ(Sent().Url, "https://services.example/startitxsys");
}

TEST_F(ItemTxClientTest, FindsDefinitionsAndTransactions) {
    Start();
    EXPECT_EQ(Items.GetItemDef("Panda"), Items.GetItemDef(3000));
    EXPECT_TRUE(Items.HasItemDefTagId(1000, 5));
    EXPECT_FALSE(Items.HasItemDefTagId(3000, 5));
    EXPECT_EQ(Items.GetItemTxParamsFromItemTxId(1).at(1).id, 12);
    EXPECT_EQ(Items.GetItemTxParamsFromId(21).at(0).itemTx_id, 2);

    EXPECT_EQ(IdsOf(Items.GetItemTxsByItemDefId(1000).itemTxs), (Ids{1, 2}));
    EXPECT_EQ(IdsOf(Items.GetItemTxsByItemDefId(1000).itemDefs), (Ids{1000, 1000}));
    EXPECT_EQ(IdsOf(Items.GetItemTxsByItemDefId(1000, {8, 7}).itemTxs), Ids{1});
    EXPECT_EQ(IdsOf(Items.GetItemTxsByItemDefTag(5, {7}).itemTxs), Ids{3});
    EXPECT_EQ(IdsOf(Items.GetItemTxsByItemDefTag(5, {7, 8}).itemTxs), Ids{});
    EXPECT_EQ(IdsOf(Items.GetItemTxsByItemTxTag(7).itemTxs), (Ids{1, 3}));
}

TEST_F(ItemTxClientTest, UpdatesInstancesInPlace) {
    Start();
    ItemInstanceDto* const diamonds = Items.GetFirstItemInstanceFromItemDefId(1000);
    diamonds->quantity += 5;
    EXPECT_EQ(Items.GetItemInstanceByItemId(50), diamonds);
    EXPECT_EQ(Items.GetItemInstancesByTag(5).front(), diamonds);
    EXPECT_EQ(Items.GetItemDefQuantity(1000), 39);

    for (int id = 100; id < 200; ++id)  // makes the maps grow
        Items.UpdateUserItemInstanceCache({{.id = id, .itemDef_id = id}});
    EXPECT_EQ(diamonds->quantity, 35);
    Items.UpdateUserItemInstanceCache(
        Instances(R"([{"id": 50, "itemDef_id": 1000, "quantity": 2, "changeNumber": 1}])"));
    EXPECT_EQ(diamonds->quantity, 2);
}

TEST_F(ItemTxClientTest, AppliesOutputsBeforeCallingHandlers) {
    Start();
    std::vector<int> updatesBefore;
    Items.RunItemTx(7101, -1, {}, 2)
        .WithSuccessHandler([&](const ItemTxResponse&) { updatesBefore = Updates; })
        .Execute();
    EXPECT_EQ(Sent().Body, R"({"id":"7101","version":-1,"itemTxParamInputByItemDefId":null,"runCount":2})");
    Respond(R"({"txOutput": {"txInstanceOutputs": [
        {"itemsChanged": [{"id": 50, "itemDef_id": 1000, "isDestroyed": true}, {"id": 99, "isDestroyed": true}]},
        {"itemsChanged": [{"id": 51, "itemDef_id": 1000, "quantity": 6}], "result": "Failure_Unknown"}]}})");

    EXPECT_EQ(updatesBefore, (std::vector{34, 4, 6}));
    EXPECT_FALSE(Items.GetItemInstanceByItemId(50));
    EXPECT_EQ(IdsOf(Items.GetItemInstancesByTag(5)), Ids{51});

    Items.RunItemTx(7101, -1, {}, 1).Execute();
    Respond(R"({"txOutput": null})");
    EXPECT_EQ(Updates.size(), 3);
}

TEST_F(ItemTxClientTest, SecondStartReplacesInstancesNotDefinitions) {
    Start();
    Items.Start();
    Respond(R"({"itemDefs": [{"id": 1000, "name": "Ruby"}],
               "itemTx_itemTxTags": [{"itemTx_id": 1, "itemTxTag_id": 7}],
               "itemTxParams": [{"id": 11, "itemTx_id": 1}],
               "userItemInstances": [{"id": 60, "itemDef_id": 1000, "quantity": 1}]})");

    EXPECT_EQ(Updates, (std::vector{34, 1}));
    EXPECT_FALSE(Items.GetItemInstanceByItemId(52));
    EXPECT_EQ(Items.GetItemDef(1000)->name, "Diamond");
    EXPECT_EQ(Items.GetItemTxs()->itemTxs.at(0).parms.size(), 1);
    EXPECT_EQ(Items.GetItemTxs()->itemTxs.at(0).tags.size(), 1);
    EXPECT_TRUE(Items.GetItemTxs()->itemTxs.at(1).parms.empty());
    EXPECT_EQ(IdsOf(Items.GetItemInstancesByTag(5)), Ids{60});  // the second response had no tags of items
}

TEST_F(ItemTxClientTest, UpdatesOnlyExistingInstancesSilently) {
    Start();
    Items.UpdateExistingUserItemIntanceCache(Instances(R"([
        {"id": 50, "itemDef_id": 1000, "quantity": 1, "isDestroyed": true},
        {"id": 50, "itemDef_id": 1000, "quantity": 2}, {"id": 99, "itemDef_id": 1000, "quantity": 100}])"));
    EXPECT_EQ(Items.GetItemDefQuantity(1000), 5);
    EXPECT_EQ(Updates.size(), 1);
}

TEST_F(ItemTxClientTest, UpdatesRemoveLocalInstances) {
    Start();
    Items.AddLocalItemInstance({.id = -1, .itemDef_id = 3000}).quantity = 2;
    Items.AddLocalItemInstance({.id = -1, .itemDef_id = 3001}).quantity = 7;
    EXPECT_EQ(Items.GetItemDefQuantity(3000), 2);

    Items.UpdateUserItemInstanceCache(Instances(R"([{"id": 53, "itemDef_id": 3000, "quantity": 2}])"));
    EXPECT_EQ(IdsOf(Items.GetItemInstancesFromItemDefId(3000)), Ids{53});
}

TEST_F(ItemTxClientTest, FillsInUnchangedDataFromTheCache) {
    const ThrowAwayFolder folder;
    ClientCache disk("7", folder.Path());
    ItemTxClient first(Factory, &disk), second(Factory, &disk), third(Factory, &disk),
        another(Factory, &disk);
    Start(first);
    first.UpdateUserItemInstanceCache(
        Instances(R"([{"id": 51, "isDestroyed": true, "changeNumber": 12}, {"id": 50, "changeNumber": 8}])"));

    second.Start();
    EXPECT_EQ(Sent().Url, R"(https://services.example/startitxsys?txHash={"ItemInstance":"12"})");
    Respond(
        R"({"txHash": {"ItemDef": "a &#+"}, "userItemInstances": [{"id": 53, "itemDef_id": 1000, "quantity": 2}]})");
    EXPECT_EQ(second.GetItemDefQuantity(1000), 32);
    EXPECT_TRUE(second.HasItemDefTagId(second.GetItemDef("Diamond")->id, 5));
    EXPECT_EQ(IdsOf(second.GetItemTxsByItemTxTag(7).itemTxs), (Ids{1, 3}));
    EXPECT_EQ(second.GetItemTxParamsFromItemTxId(1).size(), 2u);

    third.Start();
    EXPECT_TRUE(Sent().Url.ends_with(R"(={"ItemInstance":"12","ItemDef":"a%20%26%23%2B"})"));
    Respond("{}");
    EXPECT_EQ(third.GetItemDefQuantity(1000), 32);

    AccountClient accounts(Factory, &disk);
    accounts.CreateUser({}, {}, false).Execute();
    Respond(R"({"result": "Success", "sessionToken": "token", "relativeSessionTokenExpiry": "01:00:00",
               "user": {"id": "8"}, "discovery": {"accountSecret": "ab"}})");
    another.Start();
    EXPECT_EQ(Sent().Url, "https://services.example/startitxsys");
    Respond("{}");
    EXPECT_FALSE(another.GetItemDef(1000));
    EXPECT_EQ(another.GetItemDefQuantity(1000), 0);
}

}  // namespace
}  // namespace bingo
