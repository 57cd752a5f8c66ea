// Where the garage leads that features above build. A way that nobody has filled in has no button.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "backend/GameServerClient.h"
#include "engine/ui/RectTransform.h"
#include "foundation/FilledInAbove.h"

class GarageState;

struct GarageWays : FilledInAbove<GarageWays> {
    // They last until the player comes back.
    std::function<Task<>(Ref<GameServerClient> client, Ref<GarageState> state, CancelToken ct)> Customisation,
        PhotoMode;
    // The first lessons begin at the play button and end with the place to which they lead.
    std::function<Task<QvrNavigationRequestRef>(Ref<RectTransform> playButton, Ref<GameServerClient> client,
                                                CancelToken ct)>
        FirstLessons;
};
