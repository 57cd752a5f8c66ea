#include <fmt/format.h>

#include "cooker/Generator.h"
#include "cooker/sound/EngineSound.h"
#include "cooker/sound/MusicRecipe.h"

namespace cook {

namespace {

// Loops of an engine, from idle to its top speed, with open and closed throttle: "sounds/engines/nibbet_on_0" ...
constexpr int EngineSpeeds = 5;

void MakeEngines(Job& job) {
    for (const auto& [name, voice] : job.Document<std::map<std::string, EngineVoice>>()) {
        for (int step = 0; step < EngineSpeeds; ++step) {
            const float rpm = voice.IdleRpm + (voice.TopRpm - voice.IdleRpm) * float(step) / (EngineSpeeds - 1);
            for (const bool isOn : {true, false}) {
                job.Add(fmt::format("sounds/engines/{}_{}_{}", name, isOn ? "on" : "off", step), "sound",
                        AudioClip::WriteWave(MakeEngineLoop(voice, rpm, isOn ? 1.0f : 0.0f)));
            }
        }
    }
}

const bool Known =
    AddGenerator({"sounds", "*.sounds.json", 1,
                  [](Job& job) {
                      for (const auto& [name, recipe] : job.Document<std::map<std::string, SoundRecipe>>())
                          job.Add("sounds/" + name, "sound", AudioClip::WriteWave(MakeSound(recipe)));
                  }}) &&
    AddGenerator({"engines", "*.engines.json", 1, &MakeEngines}) &&
    AddGenerator({"music", "*.music.json", 1, [](Job& job) {
                      job.Add(job.Key(), "sound", EncodeVorbis(MakeMusic(job.Document<MusicRecipe>()), 0.35f));
                  }});

}  // namespace

}  // namespace cook
