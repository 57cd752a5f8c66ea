/*
 * Sets up the world first, then the hand's watch and the back key.
 */
#include "SetUp.h"

#include "engine/frame/FrameLoop.h"
#include "ui/GlobalBack.h"
#include "ui/PlayersHand.h"

void SetUpUi() {
    SetUpWorld();
    PlayersHand::Watch();
    FrameLoop::Add("BackKey", &GlobalBack::WatchKey);
}
