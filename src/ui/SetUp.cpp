#include "SetUp.h"

#include "engine/frame/FrameLoop.h"
#include "ui/GlobalBack.h"

void SetUpUi() {
    SetUpWorld();
    FrameLoop::Add("BackKey", &GlobalBack::WatchKey);
}
