// A player who works on their car in the garage.
#pragma once
#include "customisation/CustomisationProcess.h"
#include "customisation/home/CustomiseHomeScreen.h"
#include "garage/tests/GarageFixture.h"

class WorkFixture : public GarageFixture {
protected:
    void SetUp() override {
        GarageFixture::SetUp();
        InstantiateAsset("world/rooms/garage_boatshed");
    }
    void TearDown() override {
        Leave();
        GarageFixture::TearDown();
    }
    void EnterRoom() { state = MakeOwned<GarageState>(OwnCar().Build(), client, CancelToken()); }
    void BeginWork() {
        work = CustomisationProcess::Run(client, state.get(), _leaving.get_token());
        Until([] { return Scenes::FindFirst<CustomiseHomeScreen>() != nullptr; });
    }
    // As the game does when it ends.
    void Leave() {
        _leaving.request_stop();
        if (work) Until([&] { return work->IsDone(); }), work->MarkObserved();
        work.reset();
        state.reset();
        _leaving = CancelSource();
    }
    // As when a link leads somewhere else: the room does not wait.
    void LeaveAtOnce() {
        _leaving.request_stop();
        state.reset();
        Leave();
    }
    CustomisationState& Session() const { return state->CustomisationSessionFileHandle().Data; }

    Owned<GarageState> state;
    std::optional<Task<>> work;

private:
    CancelSource _leaving;
};
