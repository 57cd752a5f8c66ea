// Where the races or the challenges that the contracts of the driven car ask for begin in the street. A place serves
// one contract at a time; once that has no use for it, it is there for the next.
#pragma once
#include "engine/scene/Scenes.h"
#include "model/ContractActivities.h"
#include "model/player/Player.h"

// Matches open activities with the places found in the scenes. A derived class calls FindPlaces,
// then FollowContracts; from then on each added, removed or changed contract leads to Refresh,
// which releases, binds and finally calls ShowPlaces.
template<class TActivity, class TPlace>
class ContractPlaces : public Object {
protected:
    struct Binding {
        Ref<TActivity> Activity;
        Ref<TPlace> Place;                    // none once it is gone with its district
        std::vector<Subscription> Listeners;  // to the place
    };

    virtual void SetUp(Binding& binding) = 0;
    virtual void ShowPlaces() = 0;  // after each change
    virtual bool MayChangeHands() const { return true; }
    virtual void WasReleased(TPlace&) {}

    void FindPlaces() {
        for (auto* place : Scenes::FindAll<TPlace>(true)) {
            place->SetVisibility(false);
            _places.emplace_back(place);
        }
    }
    void FollowContracts(Player& player) {
        _contractAdded = player.OnActiveContractAdded.Subscribe([this](const auto& contract) { Follow(contract); });
        _contractRemoved = player.OnActiveContractRemoved.Subscribe([this](const auto& contract) { Leave(contract); });
        if (const auto& car = player.ActiveCar())
            for (const auto& contract : car->ContractsInfo().Contracts()) Follow(contract);
    }
    void Refresh() {
        // Where hands may not change, closed activities keep their places, yet open ones can still
        // take free places below.
        if (MayChangeHands())
            Release([](const Binding& binding) { return !ContractActivities::IsOpen(*binding.Activity); });
        for (const auto& followed : _contracts)
            for (const auto& activity : ContractActivities::Of<TActivity>(*followed.Contract))
                if (ContractActivities::IsOpen(*activity)) Bind(activity.get());
        ShowPlaces();
    }
    void ReleaseAll() {
        // With no contract followed, a Refresh raised during the release finds nothing to bind
        // again.
        _contracts.clear();
        Release([](const Binding&) { return true; });
    }
    const std::vector<Binding>& Bindings() const { return _bindings; }

private:
    struct FollowedContract {
        Ref<::Contract> Contract;
        Subscription Change;
    };

    void Follow(const Ref<Contract>& contract) {
        _contracts.push_back({contract, contract->OnChange.Subscribe([this](auto&&) { Refresh(); })});
        Refresh();
    }
    void Leave(const Ref<Contract>& contract) {
        // Forgotten before the release, or the Refresh below could bind it again. This release
        // doesn't ask MayChangeHands, so it also takes a place in use.
        std::erase_if(_contracts, [&](const auto& followed) { return followed.Contract == contract; });
        Release([&](const Binding& binding) { return binding.Activity->Contract == contract; });
        Refresh();
    }

    void Bind(const Ref<TActivity>& activity) {
        // Every Refresh offers all open activities again; those already bound keep their place and
        // listeners.
        if (std::ranges::count(_bindings, activity, &Binding::Activity) > 0) return;
        // If two contracts ask for the same definition and one place has it, the first gets it.
        // The second is turned away until a Refresh finds the place free.
        const auto isFree = [&](const auto& place) {
            return place && place->Activity() == ContractActivities::DefinitionOf(*activity) &&
                   std::ranges::count(_bindings, place, &Binding::Place) == 0;
        };
        const auto free = std::ranges::find_if(_places, isFree);
        if (free == _places.end()) return;  // it stands in another district, too
        // Stored before SetUp, so that listeners are added to the kept binding. The reference
        // holds only until the vector next changes.
        SetUp(_bindings.emplace_back(Binding{activity, *free}));
    }
    void Release(const std::function<bool(const Binding&)>& isMeant) {
        std::vector<Binding> released;
        // The kept bindings go back in their old order before any place is cleaned up, so
        // callbacks from below see the final list.
        for (auto& binding : std::exchange(_bindings, {}))
            (isMeant(binding) ? released : _bindings).push_back(std::move(binding));
        for (auto& binding : released) {
            // Listeners go first, so that whatever CleanUp cancels no longer reports to them.
            binding.Listeners.clear();
            if (!binding.Place) continue;
            binding.Place->CleanUp();
            WasReleased(*binding.Place);
        }
    }

    std::vector<Ref<TPlace>> _places;
    std::vector<Binding> _bindings;
    std::vector<FollowedContract> _contracts;
    Subscription _contractAdded, _contractRemoved;
};
