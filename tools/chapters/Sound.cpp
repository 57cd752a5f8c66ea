// What players hear from the garage to the result of a race, held against the goals of the mix.
#include <SDL2/SDL_scancode.h>

#include "engine/scene/Scenes.h"
#include "hud/RaceHudScreen.h"
#include "hud/RaceScreens.h"
#include "tools/chapters/ActivityPlayer.h"
#include "tools/hearing.h"
#include "world/sound/MusicPlayer.h"

namespace {

// Live counts frames, and sixty of them are taken as a second.
constexpr int Second = 60;

template<class Screen>
bool IsThere() {
    return Scenes::FindFirst<Screen>() != nullptr;
}

const Chapter Sound("sound", [](TestPlayer& player, const std::string& folder) {
    // Collects the verdicts, so that one bad place does not keep the others from being heard. It
    // is thrown for once, at the very end.
    bool isGood = true;
    // The goal comes as a copy, so widening it here leaves the shared goals in SoundGoals as they
    // are. The track is named in the print because a verdict is hard to read without it, and there
    // may be none.
    const auto judge = [&](Hearing& hearing, const std::string& place, SoundGoal goal) {
        goal.within = 4;  // whatever track plays, and whichever part of it
        const auto* track = MusicPlayer::Instance()->CurrentTrack();
        fmt::print("{}, with {}: ", place, track ? track->Name : "no music");
        // Judge stands on the right of &=, which does not stop at false: it runs, and is given its
        // file to write, after a failure too.
        isGood &= hearing.Judge(fmt::format("{}/sound_{}.wav", folder, place), goal);
    };
    player.Read("PLAY");
    player.Live(20 * Second);  // into the first track
    {
        // In a block of its own, so that the garage's listening is over before the menus are
        // opened.
        Hearing hearing;
        player.Live(30 * Second);
        judge(hearing, "garage", SoundGoals::Garage);
    }
    // The page of the volumes tells what plays.
    player.TapButton("Settings");
    player.Tap("Audio");
    // The track is asked for at this moment, because another may have begun since the garage was
    // judged.
    player.Read(MusicPlayer::Instance()->CurrentTrack()->Name);
    player.Live(Second);
    player.TakePicture(folder + "/sound_settings.png");
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.Read("PLAY");

    ActivityPlayer driver(player, folder);
    driver.TravelTo("race_tidewall_dash");
    player.Tap("PLAY");
    player.WaitFor("introduction", IsThere<RaceIntroScreen>);
    // Made once the introduction is up, so the journey there is not in it. This one serves all
    // four judgements from here to the result.
    Hearing hearing;
    player.WaitFor("face-off", [] { return !IsThere<RaceIntroScreen>(); });
    judge(hearing, "introduction", SoundGoals::Introduction);
    player.Live(2 * Second);
    driver.Player().CloseHelp();
    player.Read("START");
    // Waits in the face-off on purpose, with START in sight, so there is enough of it to judge.
    player.Live(15 * Second);
    judge(hearing, "faceoff", SoundGoals::Introduction);
    player.Tap("START");
    player.WaitFor("race", IsThere<RaceHudScreen>);
    // Drives the race to its end with a RacingDriver; the screen of the finished race is what ends
    // the drive.
    driver.Drive<RacingDriver>("finish", IsThere<RaceFinishedScreen>);
    judge(hearing, "race", SoundGoals::RaceWithMusic);
    player.Live(20 * Second);
    judge(hearing, "result", SoundGoals::Result);
    if (!isGood) throw TestPlayer::GaveUp("Something is too loud, too quiet or too even");
});

}  // namespace
