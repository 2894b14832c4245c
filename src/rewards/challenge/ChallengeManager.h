#pragma once
#include <filesystem>

#include "app/Events.h"
#include "foundation/Clock.h"
#include "foundation/Listening.h"
#include "match/RequirementManager.h"
#include "platform/system/UnwaitedFile.h"

namespace bingo {

struct BnChallengeClaimResponse;
struct BnChallengeCreateResponse;

enum class DailyChallengeState : int { UNAVAILABLE, INCOMPLETE, COMPLETE, CLAIMED, EXPIRED, REFRESHING };

// What the device remembers of a challenge.
struct ClientChallengeState {
    std::int32_t Key = 0;
    List<BnRequirementStateDto> State;
    std::int64_t UserId = 0;  // whose it is; 0 in a file of an older version
};

// The latest, and those to which other accounts of this device will come back.
struct ClientChallengeStates : ClientChallengeState {
    List<ClientChallengeState> Others;
};

// The challenge of the day. The services make it and pay for it; what counts towards it is heard here, as
// OnRequirementAdd. Time changes no state by itself: the timer on the map asks for the next challenge.
class ChallengeManager {
  public:
    static constexpr auto FileName = "challenge.json";

    ChallengeManager(EventBus& bus, const Clock& time, const std::filesystem::path& dataFolder);

    void Init(std::shared_ptr<const BnChallengeDto> challenge);  // after each login; it may be none
    bool IsInitialized() const { return _countInits > 0; }
    bool HasChallenge() const { return _challenge != nullptr; }
    DailyChallengeState State() const { return _state; }  // OnDailyChallengeStateChanged tells of it

    // Empty without a challenge.
    List<BnRequirementDto> GetTarget() const;
    List<BnRequirementStateDto> GetProgress() const;  // in the order of the target
    TimeSpan GetTimeRemaining() const;                // negative once it is over

    void AddToTracker(std::string_view type, std::int64_t quantity);

    // Tells the player what came of it. Fails at once unless it is complete, and while a claim is under way.
    void Claim(std::function<void(bool isPaid)> onComplete = {});

    // True when it is over, and the pause after a failed request too. That grows from a second to a minute.
    bool IsResetDue() const;
    void ResetChallenge();

    // Progress is noted at once, and no frame waits for it. This does.
    void WaitForDisk();

  private:
    void Take(std::shared_ptr<const BnChallengeDto> challenge);
    void SetState(DailyChallengeState state);
    void CheckCompletion();
    void HandleClaim(const BnChallengeClaimResponse* response);
    void HandleCreate(const BnChallengeCreateResponse* response);

    void HandleRequirementAdd(const OnRequirementAdd& added) { AddToTracker(added.Type, added.AddTo); }
    void HandleInventoryUpdated(const OnInventoryUpdated&);
    ClientChallengeState TakeSaved();
    void DeleteFile();
    void LoadProgress(const ClientChallengeState& saved);
    void SaveProgress();

    EventBus& _bus;
    const Clock& _time;
    const std::filesystem::path _file;

    std::shared_ptr<const BnChallengeDto> _challenge;
    std::int64_t _userId = 0;  // whose it is
    List<ClientChallengeState> _others;
    RequirementManager _requirementManager;
    DailyChallengeState _state = DailyChallengeState::UNAVAILABLE;
    int _countInits = 0;  // an answer that was asked for before the last login is another account's
    bool _isClaiming = false;
    double _resetPauseSeconds = 0;
    double _nextResetTime = 0;  // fixed time

    std::optional<UnwaitedFile> _saving;
    Listening _listening;
};

}  // namespace bingo
