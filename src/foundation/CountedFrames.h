// For what must come out the same however slow or busy the machine is: pictures, films, computed players. Once it has
// begun, loading and heavy work have time for all of it in each frame, and no frame begins before other threads and the
// server have answered.
#pragma once

class CountedFrames {
public:
    static void Begin();
    static void AwaitOthers();         // before each frame; those who take longer than 5 s are not waited for
    static void Pump(int frames = 1);  // passes them so
};
