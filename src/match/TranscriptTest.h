#pragma once
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "foundation/saving/StoredTextTest.h"
#include "match/MatchTest.h"

namespace bingo {

// Records the main events of a match, with a line for each step that has any.
class Transcript : public SilentMatchView, public SilentCardDisplay {
  public:
    explicit Transcript(TestMatch& match) : _match(match) {
        match.Bus.AddListener<OnBingoCalled>({this, &Transcript::HandleBingoCalled});
        match.Bus.AddListener<OnScoreChanged>({this, &Transcript::HandleScoreChanged});
        match.Bus.AddListener<OnStarChanged>({this, &Transcript::HandleStarChanged});
        match.Bus.AddListener<OnRequirementAdd>({this, &Transcript::HandleRequirementAdd});
        match->Init(*this);
    }

    template <class... Arguments>
    void Write(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
        if (const std::int64_t step = _match.Time.Steps() - _firstStep; std::exchange(_step, step) != step)
            Text += fmt::format("{}{}", Text.empty() ? "" : "\n", step);
        Text += "  " + fmt::format(format, std::forward<Arguments>(arguments)...);
    }
    std::string Text;

    // Begins anew, for the next match.
    void Restart() {
        Text.clear();
        _firstStep = _match.Time.Steps();
        _step = -1;
    }
    // Appends the report of the match, and the generators: they tell whether it drew more numbers.
    void AddOutcome() {
        Text += fmt::format("\n{}\n{} {} {}\n", ToJson(_match->GetReport()), _match->GameRandom.ToString(),
                            _match->PlayerRandom.ToString(), _match->OpponentRandom.ToString());
    }
    void ExpectStored(const std::string& folder, const std::string& name) const {
        ExpectStoredText(folder + "/" + name + ".txt", Text);
    }

  private:
    static std::string Name(MatchPlace place) {
        constexpr const char* Names[] = {"origin", "square", "button", "ball",       "icon",
                                         "heat",   "treats", "stars",  "bingos left"};
        return place.Where == MatchPlace::Square ? fmt::format("{}.{}", place.Card + 1, place.Index)
                                                 : Names[place.Where];
    }

    IBingoCardDisplay& Card(int) override { return *this; }
    void ShowBingoBad() override { Write("false alarm"); }

    void InsertBall(const BingoBall& ball) override {
        if (ball.Type == BallType::Bonus)
            Write("? {}x{}", ball.Quantity, GetRoomBonusKind(ball.Bonus).Sprite);
        else
            Write("{}{}{}", GetColumnLetter(ball.Value), ball.Value,
                  ball.Type == BallType::Added ? " added" : "");
    }
    void FlyIcon(MatchPlace from, MatchPlace to, std::string_view sprite, double seconds) override {
        Write("{} from {} to {} in {:.3f}s", sprite, Name(from), Name(to), seconds);
    }
    void FlyDaub(MatchPlace from, MatchPlace to, double seconds) override {
        FlyIcon(from, to, "daub", seconds);
    }
    void FlyAddedBall(const BingoSquare& from, int count) override {
        Write("{} balls of {} from {}", count, from.GetValue(), Name(from));
    }
    void ShowEffect(MatchPlace at, std::string_view effect) override {
        if (effect != "vfx_starspinner")
            Write("{} at {}", effect, Name(at));
    }

    void HandleBingoCalled(const OnBingoCalled& call) {
        if (call.IsUser)
            Write("{} bingo(s) {}/{} combo {}", call.BingoCount, call.BingoOrder, call.BingoLimit,
                  call.ComboCount);
        else
            Write("opponent {}/{}", call.BingoOrder, call.BingoLimit);
    }
    void HandleScoreChanged(const OnScoreChanged& change) { Write("+{}", change.Score); }
    void HandleStarChanged(const OnStarChanged& change) { Write("star {}", change.StarTo); }
    void HandleRequirementAdd(const OnRequirementAdd& requirement) {
        if (requirement.Type == BnRequirementType::IncorrectDaub)
            Write("wrong daub");
    }

    TestMatch& _match;
    std::int64_t _firstStep = _match.Time.Steps();  // the lines count steps from here
    std::int64_t _step = -1;
};

}  // namespace bingo
