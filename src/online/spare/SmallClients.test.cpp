// Tests of the small spare clients: schedules, news, bulk gifts, the datastore and lobbies.
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "foundation/LogTest.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "online/clients/AccountClient.h"
#include "online/clients/ClientCache.h"
#include "online/clients/HealthcheckClient.h"
#include "online/clients/ItemTxClient.h"
#include "online/request/RequestTest.h"
#include "online/spare/BulkGiftClient.h"
#include "online/spare/DatastoreClient.h"
#include "online/spare/EventScheduleClient.h"
#include "online/spare/LobbyClient.h"
#include "online/spare/NewsClient.h"

namespace bingo {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

Date At(const std::string& text) {
    return FromText<Date>(text + "Z").value();
}

std::string IdsOf(const List<EventScheduleDto>& schedules) {
    std::string ids;
    for (const EventScheduleDto& schedule : schedules)
        ids += std::to_string(schedule.id);
    return ids;
}

class EventScheduleClientTest : public RequestTest {
  protected:
    EventScheduleClientTest() {
        Client->GetEventSchedulesFromServer().Execute();
        EXPECT_EQ(Sent().Url, "https://services.example/getevts");
        Respond(R"({"eventSchedules": [
            {"id": 1, "eventType_id": 7, "startTime": "2021-02-20T10:00:00Z", "endTime": "2021-02-20T12:00:00Z",
             "useServerTime": true, "searchKey": "202102"},
            {"id": 2, "eventType_id": 8, "startTime": "2021-02-20T10:00:00Z", "endTime": "2021-02-20T12:00:00Z",
             "isRecurring": true, "recurrenceUnit": 2, "recurrenceInterval": 1, "recurrenceCounter": 3,
             "recurrencesMax": 5},
            {"id": 3, "eventType_id": 7, "startTime": "2021-02-19T10:00:00Z", "endTime": "2021-02-19T12:00:00Z"}]})");
    }
    void SetTime(const std::string& ofServer, TimeSpan deviceAhead = {}) {
        Time.SetUtcNow(At(ofServer) + deviceAhead);
        Health.CheckServerHealth("Editor", "1", "7").Execute();
        Respond(R"({"serverTime":")" + ofServer + R"(Z"})");
    }
    std::optional<EventScheduleDto> Next(bool allowForecast) {
        return Client->GetActiveOrNextSchedule([](const auto&) { return true; }, allowForecast);
    }

    LogTest Logged;
    AccountClient Accounts{Factory};
    HealthcheckClient Health{Accounts, Time, Factory};
    std::unique_ptr<EventScheduleClient> Client =
        std::make_unique<EventScheduleClient>(Factory, Time, Health);
};

TEST_F(EventScheduleClientTest, IsActiveBetweenStartAndEnd) {
    Time.SetUtcNow(At("2021-02-20T11:00:00"));
    Time.SetLocalOffsetMinutes(300);
    EXPECT_THAT(Client->GetActiveEventSchedules(), IsEmpty()) << "no time of the services yet";
    EXPECT_FALSE(Next(true));

    for (const auto& [time, deviceAhead, active] : {std::tuple("10:00:00", 0h, ""),
                                                    {"10:00:01", 0h, "12"},
                                                    {"12:00:00", 0h, ""},
                                                    {"11:00:00", 2h, "1"},
                                                    {"09:00:00", 2h, "2"}}) {
        SetTime(std::string("2021-02-20T") + time, deviceAhead);
        EXPECT_EQ(IdsOf(Client->GetActiveEventSchedules()), active) << time;
    }
    EXPECT_EQ(IdsOf(Client->GetActiveEventSchedules(7)), "");
    EXPECT_EQ(IdsOf(Client->GetActiveEventSchedules(8)), "2");
}

TEST_F(EventScheduleClientTest, FindsByTypeKeyAndStart) {
    EXPECT_EQ(IdsOf(Client->GetEventSchedules(7)), "13");
    EXPECT_TRUE(Client->GetEventSchedules(9).IsAbsent());
    EXPECT_EQ(Client->eventsBySearchKeyMap.size(), 1u);
    EXPECT_EQ(IdsOf(Client->eventsBySearchKeyMap.At("202102")), "1");
    EXPECT_EQ(IdsOf(Client->GetEventSchedules(At("2021-02-19T10:00:00"), LastDate)), "12");
    EXPECT_EQ(IdsOf(Client->GetEventSchedules(7, FirstDate, At("2021-02-20T10:00:00"))), "3");

    Client->GetEventSchedulesNowAndNextFromServer().Execute();
    EXPECT_EQ(Sent().Url, "https://services.example/getevtsnn");
    Respond("{}");
    EXPECT_EQ(ToJson(Client->GetEventSchedules()), "[]");
    EXPECT_TRUE(Client->GetEventSchedules(7).IsAbsent());

    Client->GetEventSchedulesFromServer().Execute();
    Client.reset();
    Respond("{}");
}

TEST_F(EventScheduleClientTest, ForecastsOnlyWhenAllAreOver) {
    SetTime("2021-02-01T00:00:00");
    EXPECT_EQ(Next(true).value().id, 3);
    SetTime("2021-02-19T12:00:00");
    EXPECT_EQ(Next(true).value().id, 1);

    SetTime("2021-03-01T00:00:00");
    EXPECT_FALSE(Next(false));
    const EventScheduleDto forecast = Next(true).value();
    EXPECT_EQ(forecast.id, 2);
    EXPECT_EQ(forecast.endTime, At("2021-03-06T12:00:00"));
    EXPECT_EQ(forecast.recurrenceCounter, 5);
    EXPECT_EQ(forecast.searchKey, "202103");
    EXPECT_FALSE(Client->GetNextOccurrence(forecast)) << "it was the last";
    EXPECT_EQ(Client->GetNextOccurrence(Client->GetEventSchedules(8)[0]).value().startTime,
              At("2021-02-27T10:00:00"));

    SetTime("2021-03-07T00:00:00");
    EXPECT_FALSE(Next(true));
}

using SmallClientsTest = RequestTest;

TEST_F(SmallClientsTest, ShowsNewsByFrequencyForEachUser) {
    const ThrowAwayFolder folder;
    const auto logIn = [&](const char* userId, TimeSpan later) {
        Time.SetUtcNow(Time.UtcNow() + later);
        ClientCache cache(userId, folder.Path());
        NewsClient news(Time, cache, Factory);
        EXPECT_THAT(news.GetNewsURLToDisplay(), IsEmpty());
        news.Start({"a&b", "c"}).Execute();
        EXPECT_EQ(Sent().Url, "https://services.example/news/catalogs?names=a%26b,c");
        Respond(R"({"catalogs": {"none": null,
            "a&b": {"news": [{"url": "once", "frequency": "ONLY_ONCE"}, {"url": "daily", "frequency": "EVERY_DAY"},
                             {"url": "odd", "frequency": "NEVER"}]},
            "c": {"news": [{"url": "always", "frequency": "EVERY_LOGIN"}]}}})");
        EXPECT_THAT(news.GetNewsURLToDisplay({"unknown", "c"}), ElementsAre("always"));
        const std::vector<Text> urls = news.GetNewsURLToDisplay();
        news.UpdateDisplayedNewsShownTime(urls);
        return urls;
    };
    EXPECT_THAT(logIn("7", 0h), ElementsAre("once", "daily", "odd", "always"));
    EXPECT_THAT(logIn("7", 23h), ElementsAre("always"));
    EXPECT_THAT(logIn("8", 0h), ElementsAre("once", "daily", "odd", "always"));
    EXPECT_THAT(logIn("7", 1h), ElementsAre("daily", "always"));
    EXPECT_THAT(logIn("7", 1h), ElementsAre("always"));

    ClientCache cache("7", folder.Path());
    std::make_unique<NewsClient>(Time, cache, Factory)->Start({"a", "b"}).Execute();
    Respond("{}");  // the client no longer exists
}

TEST_F(SmallClientsTest, AppliesBulkGiftsOnce) {
    const auto gift = [](int id, int diamonds) {
        return FromJson<BulkGiftDto>(
            fmt::format(R"({{"id": {}, "meta": "{{\"message\":\"Sorry\"}}", "itemTxOutput":
            {{"txInstanceOutputs": [{{"itemsChanged": [{{"id": 50, "itemDef_id": 1000, "quantity": {}}}]}}]}}}})",
                        id, diamonds));
    };
    ItemTxClient items(Factory);
    std::vector<int> quantities;
    const auto onUpdated = [&] { quantities.push_back(items.GetItemDefQuantity(1000)); };
    items.OnItemTxCacheUpdated.Add(&onUpdated);

    BulkGiftClient gifts(items);
    gifts.CacheGiftsCollected({gift(1, 10), gift(2, 20), gift(3, 30), {.id = 4}, gift(5, 50)});
    const BulkGiftDto first = gifts.GetNextGiftCollected().value();
    EXPECT_EQ(gifts.GetBulkGiftMeta(first).message, "Sorry");
    EXPECT_ANY_THROW(gifts.GetBulkGiftMeta({.meta = "{"}));

    gifts.RemoveGiftCollectedAndUpdateUserCache(first);
    gifts.RemoveGiftCollectedAndUpdateUserCache(first);
    gifts.RemoveGiftCollected(gift(2, 20), false);
    gifts.RemoveAllGiftsCollectedAndUpdateUserCache();
    EXPECT_FALSE(gifts.GetNextGiftCollected());
    EXPECT_THAT(quantities, ElementsAre(10, 30, 50));
}

TEST_F(SmallClientsTest, DatastoreSendsKeysAndValues) {
    const auto sent = [&](auto request) {
        request.Execute();
        const std::string line =
            Sent().Method + " " + Sent().Url.substr(Factory.ServerRootUrl.size()) + " " + Sent().Body;
        Respond("{}");
        return line;
    };
    DatastoreClient own(Factory);
    EXPECT_EQ(sent(own.SetKeys({{"a", "1"}})), R"(POST /datastore/set {"kvps":[{"k":"a","v":"1"}]})");
    EXPECT_EQ(sent(own.GetKeys({"a"})), R"(POST /datastore/get {"keys":["a"]})");
    EXPECT_EQ(sent(own.DeleteKeys({"a"})), R"(POST /datastore/del {"keys":["a"]})");

    DatastoreAdminClient admin(Factory);
    EXPECT_EQ(sent(admin.SetKeys("7", {{"a", "1"}})),
              R"(POST /datastore/admin/set {"kvps":[{"k":"a","v":"1"}],"user_id":"7"})");
    EXPECT_EQ(sent(admin.GetKeys("7", {"a"})), R"(POST /datastore/admin/get {"user_id":"7","keys":["a"]})");
    EXPECT_EQ(sent(admin.DeleteKeys("7", {"a"})),
              R"(POST /datastore/admin/del {"user_id":"7","keys":["a"]})");
    EXPECT_EQ(sent(admin.GetKeyListing("7")), R"(POST /datastore/admin/ls {"user_id":"7"})");
}

TEST_F(SmallClientsTest, SetsTheServerOfLobbiesBeforeCallingHandlers) {
    Text root;
    std::make_unique<LobbyClient>(Factory)
        ->GetLobbiesByName({"main", "a,b"})
        .WithSuccessHandler([&](const GetLobbiesByNameResponse& response) {
            root = response.lobbies.At("main")->GetServerRootUrl();
        })
        .Execute();
    EXPECT_EQ(Sent().Url, "https://services.example/cms/lobbies?names=main,a%2Cb");
    Respond(R"({"lobbies":{"a,b":null,"main":{"name":"main"}}})");
    EXPECT_EQ(root, "https://services.example");
}

}  // namespace
}  // namespace bingo
