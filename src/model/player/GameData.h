// Everything about the player's progress, for one session. The server decides it all: the whole comes at the start, and
// changes with the answers to requests. Each event is raised in the middle of that, as soon as its own part is in
// place.
#pragma once
#include "model/player/DailyMissions.h"
#include "model/player/Milestone.h"
#include "model/player/Player.h"
#include "model/player/Tutorial.h"
#include "model/player/Wallet.h"

class GameData final : public Object {
public:
    GameData();

    Event<Ref<Car>> OnCarAdded;
    ::Player& Player() const { return *_player; }  // from the first full sync on, like the missions
    ::DailyMissions& DailyMissions() const { return *_dailyMissions; }
    ::Tutorial& Tutorial() const { return *_tutorial; }
    ::Wallet& Wallet() const { return *_wallet; }
    ::NewAlerts& NewAlerts() const { return *_newAlerts; }
    const std::vector<Owned<Car>>& Cars() const { return _cars; }
    const std::vector<Owned<Milestone>>& Milestones() const { return _milestones; }

    const Ref<Car>& ActiveCar() const { return _player->ActiveCar(); }
    Car& GetCar(const Ref<CarDefinition>& definition) const;  // throws where the player has none
    Milestone& GetMilestone(const Ref<MilestoneDefinition>& definition);

    void SetData(const GameDataDto& dto);
    void SetData(const GameDataUpdate& update);

private:
    Car* FindCar(const Ref<CarDefinition>& definition) const;
    void AddCar(const CarDto& dto);
    void Apply(const CarUpdatesDto& update);

    std::vector<Owned<Car>> _cars;
    Owned<::Player> _player;
    std::vector<Owned<Milestone>> _milestones;
    Owned<::DailyMissions> _dailyMissions;
    Owned<::Tutorial> _tutorial = MakeOwned<::Tutorial>();
    Owned<::NewAlerts> _newAlerts = MakeOwned<::NewAlerts>();
    Owned<::Wallet> _wallet = MakeOwned<::Wallet>();
};
