// The screens over a drive as players see them: with a car, a contract and a real server.
#pragma once
#include "cars/CarManager.h"
#include "contracts/tests/ContractsFixture.h"

class HudFixture : public ContractsFixture {
protected:
    // The chassis is created below an inactive holder, so its components do not wake up before
    // they have received the car build. Detaching it from the holder at the end is what brings it
    // to life.
    CarManager& SpawnCar() {
        auto& holder = SceneObject::Create("holder");
        holder.SetActive(false);
        auto& spawned = InstantiateAsset("driving/Chassis", &holder);
        // The argument includes inactive objects, which all of them are at this point.
        for (auto* receiver : spawned.GetAllInChildren<ICarBuildReceiver>(true))
            receiver->SetCarBuild(OwnCar().Build());
        spawned.SetParent(nullptr);
        return *spawned.GetComponent<CarManager>();
    }
    static const ChallengeTypes& Types() { return GameDatabase::First<ChallengeTypes>(); }
    // A contract with a race and a challenge of that type.
    Ref<Contract> Sign(const Ref<ChallengeTypeDefinition>& type, ContractFeatures features = {},
                       float target = 65.25f) {
        const auto& district = *Get<DistrictDefinition>("brinehook");
        ContractDto contract;
        contract.ExpiresAt = DeviceUtcNow() + std::chrono::hours(1);
        contract.Features = features;
        contract.Races = {{district.RaceDefinitions[0], 0, false, ""}};
        // Takes the first challenge of the type and skips the rest. If there is none, the contract
        // has just its race.
        for (const auto& challenge : GameDatabase::GetAllElements<ChallengeDefinition>())
            if (challenge->ChallengeType() == type && contract.Challenges.empty())
                contract.Challenges = {{challenge, target, false, 0}};
        return MakeUp(std::move(contract));
    }

    // A label counts as shown when it is active and more than half opaque, so one that has nearly
    // faded out does not.
    static bool Shows(std::string_view text) {
        const auto* label = FindText(text);
        return label && label->Owner().ActiveInHierarchy() && CanvasGroup::AlphaOf(label->Owner()) > 0.5f;
    }
    // Time is counted in frames at 60 a second and rounded up: 0.5 seconds are 30 frames.
    static void Seconds(float seconds) { App::Pump(int(std::ceil(seconds * 60))); }
};
