#include <fmt/format.h>

#include <boost/json.hpp>

#include "cooker/Generator.h"
#include "cooker/sound/EngineSound.h"
#include "cooker/sound/MusicRecipe.h"

namespace cook {

namespace {

// Loops of an engine, from idle to its top speed, with open and closed throttle ("sounds/engines/nibbet_on_0" ...), and
// the template of all that its car sounds like.
constexpr int EngineSpeeds = 5;

// Each loop has its speed at the middle of its zone and is bent to meet its neighbours at the zone's ends.
boost::json::value BlendOf(const std::string& name, const std::string& load, const EngineVoice& voice) {
    boost::json::array entries;
    const float zone = 100.0f / (EngineSpeeds - 1);
    for (int step = 0; step < EngineSpeeds; ++step) {
        const auto rpm = [&](float at) {
            return voice.IdleRpm + (voice.TopRpm - voice.IdleRpm) * at / (EngineSpeeds - 1);
        };
        entries.push_back({{"AudioClip", fmt::format("sounds/engines/{}_{}_{}", name, load, step)},
                           {"PitchStart", rpm(float(step) - 1) / rpm(float(step))},
                           {"PitchEnd", rpm(float(step) + 1) / rpm(float(step))},
                           {"Position", float(step) * zone},
                           {"RampUpZone", zone},
                           {"FullVolumeZone", 0},
                           {"RampDownZone", zone},
                           {"RampUpEasing", "OutSine"},
                           {"RampDownEasing", "OutSine"}});
    }
    return {
        {"name", load == "on" ? "Onload" : "Offload"},
        {"components", {{{"type", "BlendedAudioSource"}, {"NormalizeSampledVolumes", false}, {"Entries", entries}}}}};
}

void MakeEngines(Job& job) {
    for (const auto& [name, voice] : job.Document<std::map<std::string, EngineVoice>>()) {
        for (int step = 0; step < EngineSpeeds; ++step) {
            const float rpm = voice.IdleRpm + (voice.TopRpm - voice.IdleRpm) * float(step) / (EngineSpeeds - 1);
            for (const bool isOn : {true, false}) {
                job.Add(fmt::format("sounds/engines/{}_{}_{}", name, isOn ? "on" : "off", step), "sound",
                        AudioClip::WriteWave(MakeEngineLoop(voice, rpm, isOn ? 1.0f : 0.0f)));
            }
        }
        const boost::json::value sound{{"base", "cars/CarSound"},
                                       {"children", {BlendOf(name, "on", voice), BlendOf(name, "off", voice)}}};
        job.Add("sounds/engines/" + name, "template", WriteJsonValue(sound));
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
