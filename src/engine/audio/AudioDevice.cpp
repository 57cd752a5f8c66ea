#include "engine/audio/AudioDevice.h"

#include <SDL.h>
#include <dlfcn.h>

#include <atomic>
#include <condition_variable>
#include <mutex>
#include <semaphore>
#include <string>
#include <thread>

#include "engine/audio/AudioOutput.h"
#include "engine/core/Log.h"

namespace {

std::atomic<SDL_AudioDeviceID> device = 0;
std::jthread keeper;  // a try may take as long as some frames
std::binary_semaphore hasLetGo{0};

// It writes half a page to the console at every try.
void SaysNothing(const char*, int, const char*, int, const char*, ...) {}
void SilenceAlsa() {
    using Handler = decltype(&SaysNothing);
    void* alsa = dlopen("libasound.so.2", RTLD_NOW | RTLD_NOLOAD);
    if (!alsa) return;
    if (const auto set = reinterpret_cast<int (*)(Handler)>(dlsym(alsa, "snd_lib_error_set_handler")))
        set(&SaysNothing);
}

// Once a driver has worked, no other one is tried: it would take the device away from a sound server that restarts.
SDL_AudioDeviceID Find(std::string& driver) {
    if (SDL_AudioInit(driver.empty() ? nullptr : driver.c_str()) != 0) return 0;
    SDL_AudioSpec wanted{};
    wanted.freq = AudioOutput::Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 512;
    wanted.callback = [](void*, Uint8* stream, int bytes) {
        AudioOutput::Render(reinterpret_cast<float*>(stream), bytes / int(2 * sizeof(float)));
    };
    const auto found = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (!found) return 0;
    driver = SDL_GetCurrentAudioDriver();
    SDL_PauseAudioDevice(found, 0);
    return found;
}

void LetGo() {
    if (const auto gone = device.exchange(0)) SDL_CloseAudioDevice(gone);
    SDL_AudioQuit();
}

void Keep(const std::stop_token& end) {
    SilenceAlsa();
    std::mutex mutex;
    std::condition_variable_any waits;
    std::string driver;
    for (bool isMissed = false; !end.stop_requested();) {
        if (!device || SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_STOPPED) {
            LetGo();
            device = Find(driver);
            if (!device && !isMissed)
                Log::Warning(std::string("There is no sound until a device for it is found: ") + SDL_GetError());
            isMissed = !device;
        }
        std::unique_lock lock(mutex);
        waits.wait_for(lock, end, std::chrono::seconds(1), [] { return false; });
    }
    LetGo();
    hasLetGo.release();
}

}  // namespace

void AudioDevice::Open() { keeper = std::jthread(&Keep); }
void AudioDevice::Close() {
    keeper.request_stop();
    if (hasLetGo.try_acquire_for(std::chrono::seconds(2)))
        keeper.join();
    else
        keeper.detach();  // a sound server that answers nothing holds up nobody who leaves
}
bool AudioDevice::IsOpen() { return device != 0; }
