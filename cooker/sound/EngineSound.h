// The sound of a car's engine at one speed, as a loop: a train of firing pulses through the pipes that shape them.
#pragma once
#include <boost/json.hpp>

#include "engine/audio/AudioClip.h"
#include "engine/data/Fields.h"

namespace cook {

struct EngineVoice {
    int Cylinders = 4;
    float IdleRpm = 900;
    float TopRpm = 7200;
    float Unevenness = 0.1f;  // how much the cylinders differ: a V8's rumble
    float Rasp = 0.3f;        // bright, torn edges
    float Body = 0.5f;        // depth of the low end
    float Whine = 0.1f;       // gears and cams
    float PipeLength = 1.1f;  // metres: longer pipes sound deeper
    FIELDS(EngineVoice, Cylinders, IdleRpm, TopRpm, Unevenness, Rasp, Body, Whine, PipeLength)
};

// Load 0 is a closed throttle, 1 full.
constexpr float EngineLoudness(float load) { return -30 + 6 * load; }  // LUFS
AudioSamples MakeEngineLoop(const EngineVoice& voice, float rpm, float load);

// An engine has loops at so many speeds, from idle to its top speed, with open and with closed throttle.
inline constexpr int EngineSpeeds = 5;
float EngineRpm(const EngineVoice& voice, float step);
std::string EngineLoopKey(const std::string& engine, bool isOn, int step);
// How a blend plays them along the revs.
boost::json::array EngineBlend(const std::string& engine, bool isOn, const EngineVoice& voice);

}  // namespace cook
