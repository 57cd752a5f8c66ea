// What the screens with the black market's offers are told: whose car it is, what is offered and what is chosen.
#pragma once
#include "gamedata/cars/CarDefinition.h"
#include "garage/GarageState.h"

template<class Builder, class Offer>
struct OffersBuilder {
    Ref<::GameServerClient> GameServerClient;
    Ref<::GarageState> GarageState;
    Ref<::CarDefinition> CarDefinition;
    Ref<Offer> InitialSelection;
    std::vector<Ref<Offer>> Offers;

    static Builder Create(const Ref<::CarDefinition>& car, const Ref<::GameServerClient>& client,
                          const Ref<::GarageState>& garageState) {
        return {{client, garageState, car, {}, {}}};
    }
    Builder& WithInitialSelection(const Ref<Offer>& offer) { return InitialSelection = offer, Self(); }

protected:
    Builder& WithOffers(std::vector<Ref<Offer>> offers) { return Offers = std::move(offers), Self(); }

private:
    Builder& Self() { return static_cast<Builder&>(*this); }
};
