#pragma once
#include "foundation/saving/ThrowAwayFolder.h"
#include "online/LocalServer.h"
#include "online/records/Account.h"
#include "online/records/BnBatch.h"
#include "online/records/BnMatch.h"
#include "online/records/BnStart.h"
#include "online/request/RequestFactory.h"

namespace bingo {

// The real bingo-server on its own file, and a client that waits for each response.
class RemoteServerTest {
  public:
    static constexpr auto ReceiptSecret = "of the store";

    void Start() {
        Server.Start("secret", {.File = File, .ReceiptSecret = ReceiptSecret});
        _factory.ServerRootUrl = Server.Query("client.ServerUrl", "");
    }

    struct Player {
        std::string Id, Secret, Salt;
        std::int64_t UserId() const { return std::stoll(Id); }
    };

    // Creates an account the first time. Later requests are sent as this player.
    bool LogIn() { return LogIn(_player); }
    bool LogIn(Player& player) {
        auto& [id, secret, salt] = player;
        const auto login = id.empty()
                               ? Ask(CreateUserRequest())
                               : Ask(LoginUserRequest{.userId = id, .sha1SecretSalt = ToProof(secret, salt)});
        if (!login || !login->user)
            return false;
        player = {login->userId, login->discovery->accountSecret, login->user->secretSalt};
        _factory.StartSession(id, secret, login->sessionToken, salt, login->relativeSessionTokenExpiry);
        return true;
    }

    // Returns nothing on failure; Failure has the code.
    template <class Request, class Response = Request::Route::Response>
    std::optional<Response> Ask(const Request& request) {
        std::optional<Response> result;
        Failure.reset();
        _factory.Call(request)
            .WithSuccessHandler([&](const Response& response) { result = response; })
            .WithFailureHandler([&](const RequestInfo& info) { return Failure = info.Code, true; })
            .Execute();
        for (; !result && !Failure; _async.Step())
            Web.Wait();
        return result;
    }

    // Sends the request over several connections at once. Returns only the responses of successful ones.
    template <class Request, class Response = Request::Route::Response>
    std::vector<Response> AskAtOnce(const Request& request, int times) {
        std::vector<Response> responses;
        // Each factory sends one request at a time.
        std::deque<RequestFactory> factories(std::size_t(times), _factory);
        for (RequestFactory& factory : factories)
            factory.Call(request)
                .WithSuccessHandler([&](const Response& response) { responses.push_back(response); })
                .Execute();
        for (_async.Step(); _calls.DownloadCount > 0; _async.Step())
            Web.Wait();
        return responses;
    }

    auto StartMatch() { return Ask(BnMatchStartRequest{.RoomId = 1, .CardNumber = 2}); }

    // Reports a win with all stars and a used treat.
    auto ReportWin(const BnMatchStartResponse& match) {
        const auto report = std::make_shared<BnMatchReportDto>();
        report->Score = match.Tuning->StarThresholds.back();
        for (const BnRequirementDto& goal : match.Tuning->Requirements)
            report->Requirements.push_back({goal.Type, goal.Quantity, true});
        return Ask(
            BnBatchMatchReportRequest{std::make_shared<BnApplyItemInstanceDeltaRequest>(
                                          List<BnItemInstanceDeltaDto>{{BnItemDefId::TREATS, -1}}),
                                      std::make_shared<BnMatchReportRequest>(match.Meta->MatchId, report)});
    }

    const ThrowAwayFolder Folder;
    const std::filesystem::path File = Folder / LocalServer::FileName;
    Clock Time;
    WebClient Web;
    LocalServer Server{Web, Time};
    std::optional<ApplicationCode> Failure;

  private:
    RoutineRunner _async;
    CallHelper _calls{_async, Server};
    RequestFactory _factory{_calls, Time, "secret"};
    Player _player;
};

}  // namespace bingo
