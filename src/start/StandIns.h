// What takes the place of parts of the game that are not built yet, under their own names. Whoever has built one
// includes its header where this one is read, and deletes it here.
#pragma once
#include "engine/core/Task.h"
#include "engine/scene/Component.h"

namespace stand_ins {

// It has no template yet, so nobody is taught, and nobody counts as taught.
struct GameplayTutorialProcess : Component {
    Task<bool> Execute(CancelToken) { return Finished(false); }  // whether the player skips all lessons
};

}  // namespace stand_ins

using stand_ins::GameplayTutorialProcess;
