// Plays what AudioOutput mixes on the machine's sound device. Where there is none, or the sound server restarts, the
// game goes on in silence, and the device is looked for until it is there.
#pragma once

class AudioDevice {
public:
    static void Open();
    static void Close();
    static bool IsOpen();
};
