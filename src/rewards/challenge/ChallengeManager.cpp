#include "rewards/challenge/ChallengeManager.h"

#include <algorithm>

#include "analytics/BingoAnalyticsManager.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/settings/PersistenceTools.h"
#include "app/settings/ServiceConfig.h"
#include "online/clients/BnChallengeClient.h"
#include "player/BingoOnlineManager.h"
#include "player/User.h"
#include "ui/BingoPopup.h"

namespace bingo {

using enum DailyChallengeState;

FIELDS(ClientChallengeState, Key, State, UserId)
FIELDS(ClientChallengeStates, BASE(ClientChallengeState), Others)

ChallengeManager::ChallengeManager(EventBus& bus, const Clock& time, const std::filesystem::path& dataFolder)
    : _bus(bus), _time(time), _file(dataFolder / FileName) {
    _requirementManager.IsEnabled = true;
    _listening.To(_bus.Of<OnRequirementAdd>(), {this, &ChallengeManager::HandleRequirementAdd});
    _listening.To(_bus.Of<OnInventoryUpdated>(), {this, &ChallengeManager::HandleInventoryUpdated});
}

void ChallengeManager::Init(std::shared_ptr<const BnChallengeDto> challenge) {
    ++_countInits;
    _isClaiming = false;
    _resetPauseSeconds = _nextResetTime = 0;
    Take(std::move(challenge));
}

void ChallengeManager::Take(std::shared_ptr<const BnChallengeDto> challenge) {
    WaitForDisk();  // before TakeSaved reads the file
    _challenge = std::move(challenge);
    _userId = BingoService::User->GetZeltaUserId();
    const ClientChallengeState saved = TakeSaved();
    _requirementManager.Reset();
    if (!_challenge) {
        DeleteFile();
        return SetState(UNAVAILABLE);
    }
    if (IsClaimed(*_challenge)) {
        // All requirements were met, perhaps on another device.
        for (const BnRequirementDto& requirement : _challenge->Requirements)
            _requirementManager.AddQuantity(requirement.Type, requirement.Quantity);
        return SetState(CLAIMED);
    }
    if (IsExpired(*_challenge, _time.ServerNow()))
        return SetState(EXPIRED);

    _resetPauseSeconds = 0;
    LoadProgress(saved);
    SetState(INCOMPLETE);
    CheckCompletion();
}

void ChallengeManager::SetState(DailyChallengeState state) {
    _state = state;
    _bus.Send(OnDailyChallengeStateChanged{state});
}

// --- Progress ---

List<BnRequirementDto> ChallengeManager::GetTarget() const {
    return _challenge ? _challenge->Requirements : List<BnRequirementDto>();
}

List<BnRequirementStateDto> ChallengeManager::GetProgress() const {
    List<BnRequirementStateDto> progress = std::vector<BnRequirementStateDto>();
    for (const BnRequirementDto& requirement : GetTarget())
        progress.push_back({requirement.Type, _requirementManager.GetQuantity(requirement.Type)});
    return progress;
}

TimeSpan ChallengeManager::GetTimeRemaining() const {
    return _challenge ? bingo::GetTimeRemaining(*_challenge, _time.ServerNow()) : TimeSpan();
}

void ChallengeManager::AddToTracker(std::string_view type, std::int64_t quantity) {
    if (_state != INCOMPLETE)
        return;
    const BnRequirementDto* const asked = FindBy(_challenge->Requirements, &BnRequirementDto::Type, type);
    if (!asked)
        return;
    _requirementManager.AddQuantity(asked->Type, quantity);
    SaveProgress();
    CheckCompletion();
}

// A requirement is met once its quantity is reached. Its Condition is ignored.
void ChallengeManager::CheckCompletion() {
    const auto isMet = [this](const BnRequirementDto& requirement) {
        return _requirementManager.GetQuantity(requirement.Type) >= requirement.Quantity;
    };
    if (_state == INCOMPLETE && std::ranges::all_of(_challenge->Requirements, isMet))
        SetState(COMPLETE);
}

// Returns the player's saved progress, or a blank one. The progress of other accounts goes to _others.
ClientChallengeState ChallengeManager::TakeSaved() {
    auto file = BackgroundFile::ReadNote<ClientChallengeStates>(_file);
    if (!file)
        file = PersistenceTools::TryLoadObject<ClientChallengeStates>(_file);
    _others = file ? file->Others : List<ClientChallengeState>();
    if (file)
        _others.push_back(*file);
    const auto own = std::ranges::find_if(_others, [this](const ClientChallengeState& state) {
        return state.UserId == _userId || state.UserId == 0;
    });
    if (own == _others.end())
        return {};
    const ClientChallengeState saved = *own;
    _others.erase(own);
    return saved;
}

// Keeps the file while other accounts need it: an outdated entry does no harm.
void ChallengeManager::DeleteFile() {
    if (!_others.empty())
        return;
    WaitForDisk();
    PersistenceTools::TryDelete(_file);
    Guard([this] { BackgroundFile::RemoveNotes(_file); });
}

void ChallengeManager::LoadProgress(const ClientChallengeState& saved) {
    if (saved.Key != _challenge->Key)
        return SaveProgress();
    for (const auto& [type, quantity] : saved.State)
        if (_requirementManager.GetQuantity(type) == 0)  // a type that is required twice is listed twice
            _requirementManager.AddQuantity(type, std::clamp<std::int64_t>(quantity, 0, INT32_MAX));
}

void ChallengeManager::SaveProgress() {
    const ClientChallengeStates states{{_challenge->Key, GetProgress(), _userId}, _others};
    if (!_saving)
        _saving.emplace(_file);
    try {
        _saving->Write(ToJson(states));
    } catch (const std::exception& error) {
        LogWarning(std::string("Not saved: ") + error.what());  // counting goes on in memory
    }
}

// The destructor of BackgroundFile waits.
void ChallengeManager::WaitForDisk() {
    _saving.reset();
}

// --- The reward ---

// The reward may have been paid on another device.
void ChallengeManager::HandleInventoryUpdated(const OnInventoryUpdated&) {
    if ((_state != INCOMPLETE && _state != COMPLETE) || _isClaiming)
        return;
    const std::shared_ptr<BnChallengeDto> now = BingoService::User->GetBnUser().challengeProgress;
    if (now && now->Key == _challenge->Key && IsClaimed(*now))
        Take(now);
}

void ChallengeManager::Claim(std::function<void(bool isPaid)> onComplete) {
    if (_state != COMPLETE || std::exchange(_isClaiming, true))
        return onComplete ? onComplete(false) : void();

    const auto end = [this, onComplete, login = _countInits](const BnChallengeClaimResponse* response) {
        const bool isOurs = login == _countInits;
        if (onComplete)  // before HandleClaim, so that a popup that closes is still on top
            onComplete(isOurs && response &&
                       response->Result == BnChallengeClaimResponse::RequestResult::SUCCESS);
        if (isOurs)
            HandleClaim(response);
    };
    BingoService::Online->ChallengeClaim(
        GetProgress(), [end](const BnChallengeClaimResponse& response) { end(&response); },
        [end](ApplicationCode) { end(nullptr); });
}

void ChallengeManager::HandleClaim(const BnChallengeClaimResponse* response) {
    using Result = BnChallengeClaimResponse::RequestResult;
    const Text result = response ? response->Result : Text();
    _isClaiming = false;
    if (result == Result::SUCCESS) {
        SetState(CLAIMED);
        BingoService::Analytics->DailyChallengeCompleted();
        BingoPopup::ShowMessage(BingoService::Localization->Get(
            "Challenge_Claim_Success",
            {{"[quantity]", BingoService::Config->QueryAsJson("Daily_Challenge_Reward_Quantity", 0)}}));
    } else if (result == Result::FAILURE_CLAIMED) {
        SetState(CLAIMED);
        BingoService::Online->SyncUserState();  // claimed elsewhere, or the response was lost
    } else if (result == Result::FAILURE_EXPIRED) {
        SetState(EXPIRED);
        BingoPopup::ShowMessage("Challenge_Claim_Expired", "Btn_Close", "Warning_Title");
    } else {
        BingoPopup::ShowError("Warning_Network_Server");
    }
}

// --- The next challenge ---

// The services may end the challenge before the game's clock does.
bool ChallengeManager::IsResetDue() const {
    const bool isOver = _state == EXPIRED || GetTimeRemaining() <= TimeSpan::zero();
    return _challenge && isOver && _state != REFRESHING && !_isClaiming &&
           _time.FixedTime() >= _nextResetTime;
}

void ChallengeManager::ResetChallenge() {
    constexpr double MaxPauseSeconds = 60;
    _resetPauseSeconds = std::clamp(2 * _resetPauseSeconds, 1.0, MaxPauseSeconds);
    SetState(REFRESHING);

    const auto end = [this, login = _countInits](const BnChallengeCreateResponse* response) {
        if (login == _countInits)
            HandleCreate(response);
    };
    BingoService::Online->Client.BnChallengeClient->CreateChallenge()
        .WithSuccessHandler([end](const BnChallengeCreateResponse& response) { end(&response); })
        .WithFailureHandler([end](const RequestInfo&) {
            end(nullptr);
            return false;
        })
        .Execute();
}

void ChallengeManager::HandleCreate(const BnChallengeCreateResponse* response) {
    using Result = BnChallengeCreateResponse::RequestResult;
    _nextResetTime = _time.FixedTime() + _resetPauseSeconds;

    // If an earlier response was lost, the next challenge is already running, and comes with the refusal.
    const bool isNextRunning = response && response->Result == Result::FAILURE_NOT_EXPIRED &&
                               response->Challenge && _challenge &&
                               response->Challenge->Key != _challenge->Key;
    if (!isNextRunning && (!response || response->Result != Result::SUCCESS))
        return SetState(EXPIRED);

    DeleteFile();
    auto user = std::make_shared<BnUserDto>(BingoService::User->GetBnUser());
    user->challengeProgress = response->Challenge;
    BingoService::User->SetBnUser(user);
    Take(response->Challenge);
}

}  // namespace bingo
