// What bypasses the mixer is heard at full volume by players who want silence.
#include "cooker/Checks.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/audio/AudioSource.h"

namespace cook {

static const bool Known = AddCheck([](Findings& findings) {
    for (const auto& key : Assets::HeldKeys()) {
        auto& asset = Assets::LoadNow<Asset>(key);
        if (const auto* original = dynamic_cast<const Template*>(&asset)) {
            for (const auto* source : original->Root().GetAllInChildren<AudioSource>(true))
                if (!source->Mixer || source->Mixer->GroupIndex(source->Group) < 0)
                    findings.Add(key, "\"" + source->Owner().Path() +
                                          "\" is heard past the mixer: give its AudioSource a Mixer and a Group");
        }
        Assets::Release(&asset);
    }
});

}  // namespace cook
