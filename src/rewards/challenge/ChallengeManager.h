#pragma once
#include <filesystem>

#include "app/Events.h"
#include "foundation/Clock.h"
#include "foundation/Listening.h"
#include "match/RequirementManager.h"
#include "platform/system/BackgroundFile.h"

namespace bingo {

struct BnChallengeClaimResponse;
struct BnChallengeCreateResponse;

enum class DailyChallengeState : int { UNAVAILABLE, INCOMPLETE, COMPLETE, CLAIMED, EXPIRED, REFRESHING };

// An account's progress, as saved on the device.
struct ClientChallengeState {
    std::int32_t Key = 0;
    List<BnRequirementStateDto> State;
    std::int64_t UserId = 0;  // the account; 0 in files of older versions
};

// The progress of the latest account and, in Others, of the device's other accounts.
struct ClientChallengeStates : ClientChallengeState {
    List<ClientChallengeState> Others;
};

// The challenge of the day. The services create it and pay its reward; its progress is counted here, from
// OnRequirementAdd. Its state doesn't change when time runs out: the timer on the map requests the next one.
class ChallengeManager {
  public:
    static constexpr auto FileName = "challenge.json";

    ChallengeManager(EventBus& bus, const Clock& time, const std::filesystem::path& dataFolder);

    void Init(std::shared_ptr<const BnChallengeDto> challenge);  // after each login; null without a challenge
    bool IsInitialized() const { return _countInits > 0; }
    bool HasChallenge() const { return _challenge != nullptr; }
    DailyChallengeState State() const { return _state; }  // each change sends OnDailyChallengeStateChanged

    // Empty without a challenge.
    List<BnRequirementDto> GetTarget() const;
    List<BnRequirementStateDto> GetProgress() const;  // in the order of the target
    TimeSpan GetTimeRemaining() const;                // negative once it is over

    void AddToTracker(std::string_view type, std::int64_t quantity);

    // Claims the reward, and shows the outcome. Fails at once if the challenge isn't complete, or another
    // claim is pending.
    void Claim(std::function<void(bool isPaid)> onComplete = {});

    // Returns whether to request the next challenge. After failed requests, the pause grows from a second to
    // a minute.
    bool IsResetDue() const;
    void ResetChallenge();

    // Waits until all progress is on disk. Otherwise it is saved in the background.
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
    std::int64_t _userId = 0;  // the challenge's account
    List<ClientChallengeState> _others;
    RequirementManager _requirementManager;
    DailyChallengeState _state = DailyChallengeState::UNAVAILABLE;
    int _countInits = 0;  // to ignore responses to requests from before the last login
    bool _isClaiming = false;
    double _resetPauseSeconds = 0;
    double _nextResetTime = 0;  // by FixedTime

    std::optional<BackgroundFile> _saving;
    Listening _listening;
};

}  // namespace bingo
