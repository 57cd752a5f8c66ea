// What takes the place of parts of the game that are not built yet, under their own names. Whoever has built one
// includes its header where this one is read, and deletes it here.
#pragma once
#include "app/navigation/DistrictNavReqs.h"
#include "cars/ICarProvider.h"
#include "realtime/SessionClients.h"

namespace stand_ins {

// Straight on to the street.
struct GarageProcess {
    static Task<QvrNavigationRequestRef> Run(Ref<GameServerClient> client, bool firstLocation, std::string buildShareId,
                                             std::string lobbyCode, CancelToken ct);
};
// Who has no car yet gets the first one that can be paid.
struct CarDealerProcess {
    static Task<QvrNavigationRequestRef> Run(Ref<SessionClients> sessionClients, Ref<CarDealerDefinition> dealer,
                                             Ref<CarDefinition> deepLinkedCar, CancelToken ct);
};
struct BlackmarketProcess {
    static Task<QvrNavigationRequestRef> Run(Ref<SessionClients> sessionClients, CancelToken ct);
};

// The drive with which a district greets players. None has one yet.
struct CutsceneOperation {
    std::function<double()> RemainingTime;  // seconds
};
struct DistrictIntroCutscene : Component {
    Ref<SceneObject> DriveTargetPosition;
    virtual Task<> PrePlaySetup(std::shared_ptr<const ICarProvider> carProvider, CancelToken ct) = 0;
    virtual CutsceneOperation Play(CancelToken ct) = 0;
    virtual void Stop() = 0;
};

// It has no template yet, so nobody is taught, and nobody counts as taught.
struct GameplayTutorialProcess : Component {
    Task<bool> Execute(CancelToken) { return Finished(false); }  // whether the player skips all lessons
};

}  // namespace stand_ins

using stand_ins::BlackmarketProcess, stand_ins::CarDealerProcess, stand_ins::DistrictIntroCutscene,
    stand_ins::GameplayTutorialProcess, stand_ins::GarageProcess;
