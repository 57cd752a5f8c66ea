/*
 * Sets up the game data, then has the frame loop tick the metagame objects.
 */
#include "SetUp.h"

#include "engine/frame/FrameLoop.h"
#include "model/player/MetagameObjectTicker.h"

void SetUpModel() {
    SetUpGamedata();
    FrameLoop::Add("MetagameObjects", &MetagameObjectTicker::TickAll);
}
