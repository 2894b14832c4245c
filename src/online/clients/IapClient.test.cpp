#include "online/clients/IapClient.h"

#include <gmock/gmock.h>

#include "foundation/LogTest.h"
#include "online/request/RequestTest.h"

namespace bingo {
namespace {

class IapClientTest : public RequestTest {
  protected:
    void Start(const char* dataSecret = "c2hhcmU=") {
        Client.SetClientSecret("a client secret");
        Client.Start(StartIapSystemRequest()).Execute();
        Respond(
            std::string(
                R"({"dataSignature":"first","watchAdCount":2,"Country":"CA","Currency":"CAD","dataCRC":")") +
            dataSecret + "\"}");
    }
    template <class Response>
    Response Exchange(ServiceRequest<Response> request, const char* path, const char* body,
                      const char* json) {
        Response got;
        request.WithSuccessHandler([&](const Response& response) { got = response; }).Execute();
        EXPECT_THAT(Sent().Url, testing::EndsWith(path));
        EXPECT_EQ(Sent().Body, body);
        Respond(json);
        return got;
    }

    IapClient Client{Factory};
};

TEST_F(IapClientTest, RequestsCatalogsForTheCountryOfTheStart) {
    Exchange(Client.RefreshCatalogs({}), "/iap/catalogs",
             R"({"catalogs":null,"catalogUids":null,"country":null,"currency":null,"dataset":null})", "{}");
    Start();
    Exchange(Client.RefreshCatalogs({}), "/iap/catalogs",
             R"({"catalogs":null,"catalogUids":null,"country":"CA","currency":"CAD","dataset":null})", "{}");
}

TEST_F(IapClientTest, SendsASingleReceiptAsAList) {
    Exchange(Client.VerifyPurchase("EDITOR", "pile", "cmVjZWlwdA==", 1.5F, "CAD", "offer"), "/iap/verify",
             R"({"purchaseClientType":"EDITOR","requests":[{"productId":"pile","receipt":"cmVjZWlwdA==",)"
             R"("price":1.5,"currencyType":"CAD","cookie":"offer"}]})",
             "{}");
}

TEST_F(IapClientTest, SendsPendingAndVirtualPurchases) {
    EXPECT_EQ(
        Exchange(
            Client.AddPendingPurchase("offer", "fr", "Gems", "p7", "STEAM"), "/iap/addPurchaseTransaction",
            R"({"purchaseClientType":"STEAM","PlatformUserId":"p7","Description":"Gems","Language":"fr","OfferToken":"offer"})",
            R"({"OrderId":"o1"})")
            .OrderId,
        "o1");
    Exchange(Client.CancelPendingPurchase("o1", "p7"), "/iap/cancelPurchaseTransaction",
             R"({"PlatformUserId":"p7","PurchaseClientType":null,"OrderId":"o1"})", "{}");
    EXPECT_EQ(Exchange(Client.VerifyVCPurchase({{"hat", "c"}}), "/iap/vcVerify",
                       R"({"requests":[{"productId":"hat","cookie":"c"}]})",
                       R"({"results":[{"result":"EXPIRED"}]})")
                  .results.at(0)
                  .result,
              "EXPIRED");
    EXPECT_EQ(Exchange(Client.CheckForUnresolvedPurchases(), "/iap/checkForUnresolvedPurchases", "",
                       R"({"verifiedPurchases":[{"results":[{"productId":"gems"}]}]})")
                  .verifiedPurchases.at(0)
                  .results.at(0)
                  .productId,
              "gems");
}

TEST_F(IapClientTest, SignsAClaimWithBothSecrets) {
    Start();
    EXPECT_EQ(Client.SignWatchAdPayload("VUNGLE", "token"),
              R"(Jg8KmF07wiFQEYDE25gOVJkK3zg=.{"provider":"VUNGLE","payload":"token","signature":"first"})");

    const LogTest logged;
    Start("no Base64!");
    EXPECT_EQ(Client.SignWatchAdPayload("VUNGLE", "token"), "");
}

TEST_F(IapClientTest, IgnoresIncompleteNonces) {
    Start();
    for (const char* broken : {"x.next", "3.next.more", "3", ""})
        Client.UpdateUntrustedInfo({.result = "SUCCESS", .remoteServerResponse = broken});
    Client.UpdateUntrustedInfo({.result = "TIMEOUT", .remoteServerResponse = "3.next"});
    EXPECT_EQ(Client.DataNonce(), "first");
    EXPECT_EQ(Client.WatchAdCount(), 2);

    Client.UpdateUntrustedInfo({.result = "SUCCESS", .remoteServerResponse = "3.next"});
    EXPECT_EQ(Client.DataNonce(), "next");
    EXPECT_EQ(Client.WatchAdCount(), 3);
}

}  // namespace
}  // namespace bingo
