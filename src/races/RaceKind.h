// What all kinds of races have alike: two runners, the displays over the drive, its start, and the player's way out.
#pragma once
#include "hud/RaceHudScreen.h"
#include "hud/RaceScreens.h"
#include "races/RaceGameplayProcess.h"
#include "races/kinds/RaceRunner.h"

class RaceKind : public RaceGameplayProcessBase {
public:
    using Ghost = std::shared_ptr<const CarReplay>;
    // Who drives the car through this race, at the start of which it stands: the ghost, or without one the player.
    virtual Owned<RaceRunner> MakeRunner(CarManager& car, const Ghost& ghost) const = 0;

protected:
    void Setup() override;
    void CleanUp() override;
    Task<RaceResult> RunRace(CancelToken ct) override;

    virtual bool IsPlayerFirst() const = 0;  // for the standings
    virtual RacePositionDisplayConfig WithScoreOf(const RaceRunner& runner, RacePositionDisplayConfig config) const {
        return config;
    }
    virtual void Describe(RaceHudScreenBuilder& hud) const = 0;                       // the values over the drive
    virtual Subscription Announce(const RaceNotifications& notifications) const = 0;  // what happens only once
    virtual RuntimeDisposeCallback ShowOnMinimap() const { return {}; }
    virtual RuntimeDisposeCallback WarnOfEnd() const { return {}; }
    virtual RaceEndCondition EndCondition() const { return EndWhenPlayerFinishes{}; }
    virtual void PlayerHasFinished() const {}

    template<class Player, class Opponent, class... Course>
    static Owned<RaceRunner> Make(CarManager& car, const Ghost& ghost, const Course&... course) {
        if (ghost) return MakeOwned<Opponent>(car, ghost, course...);
        return MakeOwned<Player>(car, course...);
    }
    template<class Runner>
    Runner& Player() const {
        return static_cast<Runner&>(*_playerRunner);
    }
    template<class Runner>
    Runner* Opponent() const {  // none where nobody was found
        return static_cast<Runner*>(_opponentRunner.get());
    }
    // Orange on a drive outside a contract.
    ContractColor Color() const {
        return Config.ContractRace ? Config.ContractRace->Contract->Color : ContractColor::Orange;
    }

private:
    Task<> Drive(CancelToken ct);
    std::vector<RacePositionDisplayConfig> Standings() const;

    Owned<RaceRunner> _playerRunner, _opponentRunner;
};
