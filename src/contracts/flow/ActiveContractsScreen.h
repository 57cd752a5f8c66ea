// The contracts that a car runs. Finished ones are collected here, lost ones cleared, and free places lead to new ones.
#pragma once
#include "backend/GameServerClient.h"
#include "contracts/ActiveContractListDisplay.h"
#include "engine/audio/AudioClip.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "store/RewardStageInput.h"
#include "ui/AnimatedScreen.h"

class ActiveContractsScreen final : public AnimatedScreen {
public:
    // Close goes back, BrowseContracts asks the caller to lead on to contracts on offer.
    enum class Result { Close, BrowseContracts };
    static Task<Result> Show(Ref<::GameServerClient> gameServerClient, Ref<ContractsInfo> contractsInfo,
                             CancelToken ct);

    Task<> PreDisposeDestroyAsync() override;
    // Runs each frame, so cards glide to their slots by themselves once the list changes.
    void Update() override { UpdatePositions(false); }
    FIELDS_OF_DERIVED(ActiveContractsScreen, AnimatedScreen, _activeContractDisplayTemplate, _emptySlotTemplate,
                      _contractCompleteSound, _moveSpeed)

private:
    using Display = Ref<ActiveContractDisplay>;
    using Contracts = std::set<const Contract*>;

    void Setup(::GameServerClient& gameServerClient, const ContractsInfo& contractsInfo, Completion<Result> answer);
    void ShowContract(const Ref<Contract>& contract);
    BackAction Back() const;
    Task<> PlaceOnceLaidOut();
    void UpdatePositions(bool instant);

    // One after the other: the rewards of a contract fill the screen.
    void Collect(const Display& display);
    // Calls GrantRewards and then Remove. A failure in either ends in OrTell, and the card stays.
    Task<> CollectInTurn(Display display);
    Task<bool> GrantRewards(Display display);  // whether the display is still wanted
    Task<> CelebrateKey(std::shared_ptr<const DistrictKeyRewardStageInput> stage);
    void Clear(const Display& display);
    Task<> ClearOnServer(Display display);
    Task<> Remove(Display display);
    void GoOn();
    Task<> OrTell(Task<> work) const;
    // True while rewards are being presented or any card is being cleared, so a collection starts
    // only when both have ended.
    bool NeedsToWait() const { return _busyCollecting || !_contractsClearing.empty(); }
    static Scope Enter(Contracts& contracts, const Ref<Contract>& contract);

    Display _activeContractDisplayTemplate;
    Ref<EmptyContractSlot> _emptySlotTemplate;
    Ref<AudioClip> _contractCompleteSound;
    // Passed to LerpOverTime with the frame time: a higher value brings the cards to their slots
    // sooner.
    float _moveSpeed = 10;

    Scope _headerShowRequest;
    Ref<::GameServerClient> _gameServerClient;
    // Empty until Setup, which must run before any handler uses it.
    std::optional<Completion<Result>> _answer;
    // The index in this list is the index of the slot, so the order decides where a card lies.
    std::vector<Display> _activeContractDisplays;
    std::vector<Ref<EmptyContractSlot>> _emptyContractSlots;
    // Filled and emptied through Enter only. The pointers serve as keys and own nothing.
    Contracts _contractsCollecting, _contractsClearing;
    // The second flag is never lowered again: after a key was earned, this screen collects nothing
    // more.
    bool _busyCollecting = false, _cancelPendingCollections = false;
};
