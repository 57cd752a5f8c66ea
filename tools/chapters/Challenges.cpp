/*
 * Plays four challenges until their contracts count them as completed, each as a chapter of its
 * own. Three are driven: the player travels there, follows a way until the screen shows a result,
 * and Pass then checks both the screen and the contract. The drift trial is lost on purpose until
 * skipping is offered, and then paid for, once without the money and once with it. ActivityPlayer
 * carries the travelling, driving, pictures and server calls for all of them.
 */
#include <SDL2/SDL_scancode.h>

#include "gamedata/GameDatabase.h"
#include "tools/chapters/ActivityPlayer.h"

namespace {

// Expects the portal with its PLAY button on the screen. The 420 frames give the activity time to
// load before the help over it is closed.
void Begin(const ActivityPlayer& driver) {
    auto& player = driver.Player();
    driver.Photograph("portal");
    player.Tap("PLAY");
    player.Live(420);
    driver.Player().CloseHelp();
}

// Looked up afresh on each call, so that a wait sees attempts and completion change. The id has to
// be among the driver's contracts, as the callers use the result straight away.
Ref<ContractChallenge> Find(const ActivityPlayer& driver, const char* id) {
    return driver.Contracts().GetContractChallenge(GameDatabase::Lookup<ChallengeDefinition>(id));
}

// The screen and the contract are waited for one after the other, since the word PASSED alone does
// not show that the challenge was recorded. It ends on the street, ready for the next chapter.
void Pass(const ActivityPlayer& driver, const char* id) {
    auto& player = driver.Player();
    player.Read("PASSED");
    player.Live(20);
    driver.Photograph("passed");
    player.WaitFor("completed challenge", [&] { return Find(driver, id)->Completed(); });
    player.Live(60);
    driver.Photograph("progress");
    WaitForStreet(player);
}

}  // namespace

static const Chapter SprintTrial("sprinttrial", [](TestPlayer& player, const std::string& folder) {
    constexpr auto id = "chal_quay_sprint";
    ActivityPlayer driver(player, folder);
    driver.TravelTo(id);
    Begin(driver);
    driver.Drive<RacingDriver>("end of the way", [&] { return player.Find("PASSED") != nullptr; });
    Pass(driver, id);
});

static const Chapter DriftTrial("drifttrial", [](TestPlayer& player, const std::string& folder) {
    constexpr auto id = "chal_fish_trial";
    ActivityPlayer driver(player, folder);
    driver.TravelTo(id);
    const auto loseAnAttempt = [&] {
        Begin(driver);
        CarInput straightOn;
        // Full throttle and no steering ends in a wall sooner or later. The keys are released
        // afterwards, or the car would set off by itself in the next attempt.
        straightOn.Acceleration = SmoothInput::FromBool(true);
        player.Steer(straightOn);
        player.Read("You hit a wall");
        player.Steer({});
    };
    // Whoever fails often enough may pay.
    while (Find(driver, id)->Attempts() < GameDatabase::First<MetagameData>().ChallengeAttemptsToSkip) {
        loseAnAttempt();
        player.Live(60);
        player.Tap("RETRY");
        // Begin starts by tapping PLAY, so each round has to end with that button back. With a
        // limit of 3 and one attempt counted per loss, the loop runs three times, and the loss
        // after it is the fourth.
        driver.WaitForView("start of the trial", [&] { return player.Find("PLAY") != nullptr; });
    }
    // Whoever cannot pay reads so, and may still choose.
    const auto credits = GameDatabase::First<CurrencyTypes>().Credits;
    // Noted before the wallet is emptied. With 800 credits the first grant is -800 and leaves
    // none, so skipping is refused; the later one brings back the same 800 to pay with.
    const int owned = driver.Client().GameData().Wallet().CurrencyBundle().AmountOf(credits);
    const auto give = [&](int amount) {
        driver.Await("credits", driver.Client().DebugGiveCurrency(credits->CreateBundle(amount)));
    };
    give(-owned);
    loseAnAttempt();
    player.Live(40);
    driver.Photograph("lost");
    player.Tap("Skip");
    player.Read(TextOf(credits->InsufficientFundsMessage));
    player.Tap("OK");
    player.Live(120);
    give(owned);
    player.PressKey(SDL_SCANCODE_ESCAPE);  // from the store
    player.Read("RETRY");
    player.Live(40);
    driver.Photograph("still_lost");
    // The same button as before, now with the money back, so it has to complete the challenge
    // instead of showing the message.
    player.Tap("Skip");
    player.WaitFor("skipped challenge", [&] { return Find(driver, id)->Completed(); });
    player.Live(60);
    driver.Photograph("skipped");
});

// Round and round on an open square.
static const Chapter Donuts("donuts", [](TestPlayer& player, const std::string& folder) {
    constexpr auto id = "chal_stacks_trial";
    ActivityPlayer driver(player, folder);
    driver.TravelTo(id);
    Begin(driver);
    // The ring is laid out from where the car stands and the way it faces, with y of each place as
    // the distance ahead. It spans 36 across and 60 along, from -18 to 42.
    const PosAndRot start = CarManager::All().front()->Owner();
    std::vector<Vec3> ring;
    for (const Vec2& place : {Vec2(0, 0), Vec2(0, 24), Vec2(18, 42), Vec2(36, 24), Vec2(36, 0), Vec2(18, -18)})
        ring.push_back(start.Position + start.Rotation * Vec3(place.x, 0, place.y));
    // Either result ends the drive, so a failed trial does not circle on; Pass then accepts only
    // PASSED.
    driver.DriveAlong<SlidingDriver>(Spline::Through(ring, true), "end of its time",
                                     [&] { return player.Find("PASSED") || player.Find("RETRY"); });
    Pass(driver, id);
});

static const Chapter DriftZone("driftzone", [](TestPlayer& player, const std::string& folder) {
    constexpr auto id = "chal_cannery_zone";
    ActivityPlayer driver(player, folder);
    driver.TravelTo(id);
    // There is no Begin here: the zone starts by driving through its gate, not by a button.
    driver.Photograph("gate");
    driver.Drive<SlidingDriver>("end of the zone", [&] { return player.Find("PASSED") != nullptr; });
    Pass(driver, id);
});
