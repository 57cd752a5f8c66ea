#include <map>

#include "cooker/Generator.h"
#include "cooker/sound/EngineSound.h"
#include "cooker/sound/MusicRecipe.h"
#include "cooker/sound/SoundRecipe.h"

namespace cook {
namespace {

const bool KnowsSounds =
    AddGenerator({"sounds", "*.sounds.json", 1, [](Job& job) {
                      for (const auto& [name, recipe] : job.Document<std::map<std::string, SoundRecipe>>())
                          job.Add("sounds/" + name, "sound", AudioClip::WriteWave(MakeSound(recipe)));
                  }});

const bool KnowsMusic =
    AddGenerator({"music", "*.music.json", 1, [](Job& job) {
                      job.Add(job.Key(), "sound", EncodeVorbis(MakeMusic(job.Document<MusicRecipe>()), 0.4f));
                  }});

// "sounds/engines/nibbet/pull_0" to "coast_4": at even steps from idling to full speed, under load and without.
const bool KnowsEngines =
    AddGenerator({"engines", "*.engines.json", 1, [](Job& job) {
                      constexpr int Steps = 5;
                      for (const auto& [car, voice] : job.Document<std::map<std::string, EngineVoice>>()) {
                          for (int step = 0; step < Steps; ++step) {
                              const float rpm =
                                  voice.IdleRpm + (voice.TopRpm - voice.IdleRpm) * float(step) / (Steps - 1);
                              for (const auto& [name, load] : {std::pair{"pull", 1.0f}, std::pair{"coast", 0.0f}})
                                  job.Add("sounds/engines/" + car + "/" + name + "_" + std::to_string(step), "sound",
                                          AudioClip::WriteWave(MakeEngineLoop(voice, rpm, load)));
                          }
                      }
                  }});

}  // namespace
}  // namespace cook
