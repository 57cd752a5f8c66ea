// Looks for texts that players cannot read, see engine/showcase/Legibility.h. tools/legible runs it:
//
//   legible PACKS               names what can be looked at
//   legible PACKS NAME LANGUAGE shows that to a rich player in a small window, and names its faults
#include <fmt/format.h>

#include <chrono>
#include <thread>

#include "SetUp.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Pack.h"
#include "engine/frame/App.h"
#include "engine/input/Devices.h"
#include "engine/showcase/Legibility.h"
#include "engine/showcase/Showcase.h"
#include "foundation/CountedFrames.h"
#include "foundation/LocalizedValue.h"
#include "shell/exhibits/SamplePlayer.h"

static int Look(const std::string& name, const std::string& language) {
    const auto known = std::ranges::find(LanguageCodes, language);
    if (known == LanguageCodes.end()) throw std::runtime_error("The game does not speak " + language);
    LocalizedValueSettings::SetDefaultLanguageForGetValue(Language(known - LanguageCodes.begin()));
    MakeSamplePlayersRich();
    CountedFrames::Begin();
    App::Start(&SetUpGame);
    Devices::SetScreen({1280, 720}, 96);
    Showcase::AddFloor();
    const auto shown = Showcase::Show(name, {});
    for (int i = 0; i < 60 || (!shown.IsDone() && i < 5000); ++i) {
        CountedFrames::Pump();
        if (!shown.IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    shown.Result();
    const auto flaws = Legibility::Find();
    for (const auto& flaw : flaws)
        fmt::print("{} {}: \"{}\" {} ({})\n", name, language, flaw.text, flaw.fault, flaw.place);
    return flaws.empty() ? 0 : 1;
}

int main(int count, char** words) {
    if (count < 2) return 2;
    try {
        Assets::AddSource(Pack::Open(words[1]));
        if (count > 3) return Look(words[2], words[3]);
        for (const auto& name : Showcase::Names())
            if (!name.ends_with('/')) fmt::print("{}\n", name);
        return 0;
    } catch (const std::exception& error) {
        fmt::print("{} could not be shown: {}\n", count > 2 ? words[2] : "Nothing", error.what());
        return 1;
    }
}
