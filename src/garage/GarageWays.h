// Where the garage leads that other features build. Each of them fills in its own before the game begins; a way that
// nobody has filled in has no button.
//
//   static const bool IsKnown = (GarageWays::All().Customisation = &CustomisationProcess::Run, true);
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "backend/GameServerClient.h"
#include "engine/ui/RectTransform.h"

class GarageState;

struct GarageWays {
    // They last until the player comes back.
    std::function<Task<>(Ref<GameServerClient> client, Ref<GarageState> state, CancelToken ct)> Customisation,
        PhotoMode;
    // The first lessons begin at the play button and end with the place to which they lead.
    std::function<Task<QvrNavigationRequestRef>(Ref<RectTransform> playButton, Ref<GameServerClient> client,
                                                CancelToken ct)>
        FirstLessons;

    static GarageWays& All() {
        static auto& all = *new GarageWays;
        return all;
    }
};
