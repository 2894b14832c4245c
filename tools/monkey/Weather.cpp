#include "tools/monkey/Weather.h"

#include "online/request/KeptCalls.h"

namespace bingo {

void Weather::Set(Kind kind) {
    constexpr const char* Names[] = {
        "sound", "distant", "slow", "unsteady", "away", "silent", "spoiling its responses"};
    if (std::exchange(_kind, kind) != kind)
        _cage.Note(fmt::format("the server is {}", Names[int(kind)]));
    if (kind == Kind::Unsteady && !_wire)
        _wire.emplace(_cage.Server());
    _cage.Wire = kind == Kind::Unsteady ? std::bind_front(&Wire::Ask, &*_wire) : NetworkTest::Responder();
    PlanNext();
}

void Weather::Change() {
    using enum Kind;
    const bool isGone = _kind == Away || _kind == Silent;
    Set(!isGone && _cage.Happens(0.15) ? _cage.OneOf({Away, Silent})
                                       : _cage.OneOf({Fair, Fair, Slow, Slow, Unsteady, Unsteady}));
}

void Weather::Step() {
    _ledger.Step();
    ExcuseErrors();
    std::vector<NetworkTest::Exchange>& sent = _cage.Network.Log;
    if (sent.empty())
        return;
    for (const NetworkTest::Exchange& exchange : sent)
        _cage.Note(fmt::format("  {} {}", exchange.Path, _planned));
    sent.clear();
    PlanNext();
}

void Weather::PlanNext() {
    NetworkTest& network = _cage.Network;
    network.Mend();
    if (_wire)
        _wire->Line.Mend();
    _planned.clear();
    if (_kind == Kind::Away) {
        WatchByLedger(network.LoseRequest("*")).Times = NetworkTest::Always;
        _planned = "is lost";
    } else if (_kind == Kind::Silent) {
        WatchByLedger(network.Delay("*", 40)).Times = NetworkTest::Always;
        _planned = "gets no response";
    } else if (_kind == Kind::Unsteady && _cage.Happens(0.2)) {
        PlanMishap();
    } else if (_kind == Kind::Spoiling && _cage.Happens(0.5)) {
        network.Alter("*",
                      [this](std::string& body) { _cage.Note("  spoilt:" + Spoil(body, _cage.Chance)); });
    } else if (_kind != Kind::Fair) {
        const double seconds = _kind == Kind::Slow ? 3 : _kind == Kind::Distant ? 1 : 0.3;
        WatchByLedger(network.Delay("*", _cage.Between(0, seconds)));
    }
    // Lets the ledger watch all other requests too, without a delay.
    WatchByLedger(network.Delay("*", 0)).Times = NetworkTest::Always;
    ExcuseErrors();  // the next request may fail, and log that, before the next step
}

void Weather::ExcuseErrors() {
    constexpr double AftermathSeconds = 120;
    if (!_planned.empty())
        _cage.ErrorsExcusedUntil = _cage.Now() + AftermathSeconds;
}

void Weather::PlanMishap() {
    using enum ApplicationCode;
    NetworkTest& network = _cage.Network;
    const int mishap = _cage.Chance.Range(15);
    if (mishap < 3) {
        const ApplicationCode code =
            _cage.OneOf({HttpServerInternalError, HttpServerServiceUnavailable, HttpBadRequest, HttpForbidden,
                         HttpNotFound, SessionTokenExpired});
        if (int(code) / 100 == 4)  // the game would give up a refund refused like this
            WatchByLedger(network.Delay(TakeBackRequest::Route::Path, 0)).Times = NetworkTest::Always;
        WatchByLedger(network.Refuse("*", code));
        _planned = fmt::format("is refused with {}", int(code));
    } else if (mishap < 5) {
        WatchByLedger(network.LoseRequest("*"));
        _planned = "is lost";
    } else if (mishap < 9) {
        NetworkTest::Responder& respond =
            WatchByLedger(network.Delay("*", 0)).Respond;  // the ledger sees the response
        respond = [serve = respond](const WebRequest& request) {
            serve(request);
            return WebResponse{.IsDone = true, .Error = "The connection was lost"};
        };
        _planned = "loses its response";
    } else if (mishap < 14) {
        const int times = _cage.Chance.Range(1, 4);
        const auto loss = _cage.OneOf({LineTest::Loss::Request, LineTest::Loss::Response});
        _wire->Line.Lose(loss, times);
        _planned = fmt::format("goes over a line that breaks {} times", times);
    } else {
        const double seconds = _cage.Between(5, 40);
        WatchByLedger(network.Delay("*", seconds));
        _planned = fmt::format("takes {:.0f} seconds", seconds);
    }
}

NetworkTest::Mishap& Weather::WatchByLedger(NetworkTest::Mishap& mishap) {
    mishap.Respond = [this, serve = mishap.Respond](const WebRequest& request) {
        return _ledger.Watch(request, serve);
    };
    return mishap;
}

}  // namespace bingo
