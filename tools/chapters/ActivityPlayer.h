// Drives races and challenges with the project's own drivers, and photographs what there is to see. What no contract of
// the car asks for is driven for one that asks for all of a district's.
#pragma once
#include "backend/GameServerClient.h"
#include "cars/drivers/WayDrivers.h"
#include "tools/chapters/Chapter.h"

class ActivityPlayer {
public:
    // Without a folder it takes no pictures.
    ActivityPlayer(TestPlayer& player, std::string folder, std::string district = "brinehook");

    TestPlayer& Player() const { return _player; }
    GameServerClient& Client() const { return *_client; }
    ContractsInfo& Contracts() const { return *_contracts; }
    void Await(const std::string& what, const Task<>& call) const;  // of the client

    void TravelTo(const std::string& activity);      // to where it begins
    void Photograph(const std::string& what) const;  // of that activity
    void StandAtStart() const;                       // of a race, from the first sight of it until it runs
    // Until the next view is there. Prints how long that takes, and how much of it the machine adds.
    void WaitForView(const std::string& view, const std::function<bool()>& isThere) const;

    // Along its course, or past its markers.
    template<class Driver>
    void Drive(const std::string& end, const std::function<bool()>& hasEnded) const {
        DriveAlong<Driver>(Way(), end, hasEnded);
    }
    template<class Driver>
    void DriveAlong(const Spline& way, const std::string& end, const std::function<bool()>& hasEnded) const {
        Driver driver(*CarManager::All().front(), way);
        DriveWith(driver, end, hasEnded);
    }

private:
    Spline Way() const;
    void DriveWith(WayDriver& driver, const std::string& end, const std::function<bool()>& hasEnded) const;

    TestPlayer& _player;
    const std::string _folder, _district;
    Ref<GameServerClient> _client;
    Ref<ContractsInfo> _contracts;
    std::string _activity;
};
