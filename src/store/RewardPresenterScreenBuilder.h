// Shows the player what came in: everything side by side, then one thing after the other on its stage, then it waits
// for a tap. It grants nothing itself, and back does not end it.
//
//   const auto stages = RewardStageInput::GenerateStagesFromUnappliedRewards(rewards, gameData, car);    before the
//   call co_await RewardPresenterScreenBuilder::Create(gameData, stages).WithCarContext(car).Show(ct);
#pragma once
#include "store/RewardStageInput.h"

class RewardPresenterScreenBuilder {
public:
    static RewardPresenterScreenBuilder Create(const ::GameData& gameData, RewardStageInput::List rewardStageInputs) {
        return {gameData, std::move(rewardStageInputs)};
    }
    RewardPresenterScreenBuilder& WithCarContext(Ref<Car> car) { return _carContext = car, *this; }
    RewardPresenterScreenBuilder& WithoutBlackout() { return _withBlackout = false, *this; }
    Task<> Show(CancelToken ct = {}) const;

    const RewardStageInput::List& RewardStageInputs() const { return _rewardStageInputs; }
    const ::GameData& GameData() const { return *_gameData; }
    const Ref<Car>& CarContext() const { return _carContext; }  // whose experience is shown; may be none
    bool WithBlackout() const { return _withBlackout; }

private:
    RewardPresenterScreenBuilder(const ::GameData& gameData, RewardStageInput::List inputs)
        : _rewardStageInputs(std::move(inputs)), _gameData(&gameData) {}
    RewardStageInput::List _rewardStageInputs;
    Ref<const ::GameData> _gameData;
    Ref<Car> _carContext;
    bool _withBlackout = true;
};
