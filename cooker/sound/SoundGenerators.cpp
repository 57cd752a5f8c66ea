/*
 * Turns sound, engine and music documents into "sound" assets. The initialiser of Known registers
 * one generator for each file pattern, and each adds its clips to the job it is given. The && runs
 * the calls from left to right, so one that returned false would keep the later ones from being
 * registered.
 */
#include "cooker/Generator.h"
#include "cooker/sound/EngineSound.h"
#include "cooker/sound/MusicRecipe.h"

namespace cook {

namespace {

void MakeEngines(Job& job) {
    for (const auto& [name, voice] : job.Document<std::map<std::string, EngineVoice>>()) {
        for (int step = 0; step < EngineSpeeds; ++step) {
            for (const bool isOn : {true, false}) {
                // Each step gives two loops, one made with 1 and one with 0, so a voice adds 2 *
                // EngineSpeeds sounds.
                job.Add(EngineLoopKey(name, isOn, step), "sound",
                        AudioClip::WriteWave(MakeEngineLoop(voice, EngineRpm(voice, float(step)), isOn ? 1.0f : 0.0f)));
            }
        }
    }
}

const bool Known =
    AddGenerator({"sounds", "*.sounds.json",
                  [](Job& job) {
                      for (const auto& [name, recipe] : job.Document<std::map<std::string, SoundRecipe>>())
                          job.Add("sounds/" + name, "sound", AudioClip::WriteWave(MakeSound(recipe)));
                  }}) &&
    AddGenerator({"engines", "*.engines.json", &MakeEngines}) &&
    AddGenerator({"music", "*.music.json", [](Job& job) {
                      job.Add(job.Key(), "sound", EncodeVorbis(MakeMusic(job.Document<MusicRecipe>()), 0.35f));
                  }});

}  // namespace

}  // namespace cook
