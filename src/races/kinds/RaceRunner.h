// The two who drive a race: the player, who gets the wheel and is recorded, and the opponent, whose ghost is played
// back. Each kind of race says for both alike what counts and when the course is complete.
//
//   using SprintPlayerRunner = PlayerRunner<SprintRunner>;
//   using SprintRaceOpponentReplayRunner = OpponentReplayRunner<SprintRunner>;
#pragma once
#include "cars/input/GlobalInputSystemInputSource.h"
#include "driving/MinimapIconCollection.h"
#include "driving/RaceRunnerBase.h"
#include "engine/core/Waits.h"
#include "gamedata/GameDatabase.h"

class RaceRunner : public RaceRunnerBase {
public:
    // A ghost: what its recording does between the places that it tells is anybody's guess.
    TimeSpan FinishesNoSooner{0};

protected:
    using RaceRunnerBase::RaceRunnerBase;
    virtual Task<> FollowCourse(CancelToken ct) = 0;  // ends when it is complete
};

template<class Kind>
class PlayerRunner final : public Kind {
public:
    template<class... Course>
    explicit PlayerRunner(::CarManager& carManager, const Course&... course) : Kind(carManager, course...) {}
    std::shared_ptr<const CarReplay> GetRecording() const override { return _recording; }

private:
    Task<> RunRace(CancelToken ct) override {
        const auto recorder = std::make_shared<CarReplayGenerator>();
        {
            const auto recording = this->CarManager().RecorderScope(recorder);
            const auto controls = this->CarManager().InputGeneratorManager().AddInputGeneratorScope(
                std::make_shared<GlobalInputSystemInputSource>());
            co_await this->FollowCourse(ct);
        }
        _recording = recorder->GetGeneratedReplay();
    }

    std::shared_ptr<const CarReplay> _recording;  // once the course is complete
};

template<class Kind>
class OpponentReplayRunner final : public Kind {
public:
    template<class... Course>
    OpponentReplayRunner(::CarManager& carManager, std::shared_ptr<const CarReplay> replay, const Course&... course)
        : Kind(carManager, course...), _replay(std::move(replay)) {}

private:
    Task<> RunRace(CancelToken ct) override {
        using Icons = MinimapIconCollection;
        const auto icon = Icons::Instance().AddScope(std::make_shared<Icons::IconEntry>(
            GameDatabase::First<MinimapIconTemplates>().OpponentIcon,
            std::make_shared<TransformMinimapIconLocationProvider>(&this->CarManager().Owner(), true),
            Icons::Visibility::Minimap));
        const auto playback = this->CarManager().PlaybackScope(_replay);
        co_await this->FollowCourse(ct);
        while (this->TimeTaken() < this->FinishesNoSooner) co_await NextFrame(ct);
    }

    std::shared_ptr<const CarReplay> _replay;
};
