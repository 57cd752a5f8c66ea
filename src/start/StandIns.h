// What takes the place of parts of the game that are not built yet, under their own names. Whoever has built one
// includes its header where this one is read, and deletes it here.
#pragma once
#include "app/navigation/DistrictNavReqs.h"
#include "cars/ICarProvider.h"
#include "garage/BlackmarketProcess.h"
#include "garage/CarDealerProcess.h"
#include "garage/GarageProcess.h"
#include "realtime/SessionClients.h"

namespace stand_ins {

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

using stand_ins::DistrictIntroCutscene, stand_ins::GameplayTutorialProcess;
