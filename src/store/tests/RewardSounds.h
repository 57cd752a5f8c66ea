// Silence in place of the sounds of rewards, which only cooked content has.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"

inline void AddRewardSounds() {
    static const bool areThere = [] {
        for (const char* name :
             {"spread", "item_1", "item_2", "item_3", "cash", "pass", "credits", "token", "xp_fill", "level_up"})
            Assets::Add("sounds/reward_" + std::string(name), Object::New<AudioClip>(AudioSamples{1, 48000, {0}}));
        return true;
    }();
    (void)areThere;
}
