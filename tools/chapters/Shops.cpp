/*
 * Plays the ways of spending money: a car and parts for somebody rich, a car too dear for somebody
 * poor, and rounds through all the shops that watch the memory. The requests for places are made
 * by small functions and given to Travel, and the chapters wait for the street before they start.
 * What was bought is judged by the car in the street and by the server's data, not by the
 * pictures. Whatever differs from what is wanted throws GaveUp and ends the chapter.
 */
#include <SDL2/SDL_scancode.h>
#include <fmt/format.h>
#include <malloc.h>
#include <unistd.h>

#include <fstream>

#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/IWorldMap.h"
#include "cameras/CameraTracks.h"
#include "engine/core/Time.h"
#include "engine/scene/Scenes.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/currency/Currency.h"
#include "start/loop/CruiseProcess.h"
#include "tools/chapters/Chapter.h"
#include "ui/BlackoutScreen.h"

namespace {

// Makes a new request at each call, so no two journeys share one.
QvrNavigationRequestRef ToDealer() {
    return std::make_shared<CarDealerNavReq>(GameDatabase::Lookup<CarDealerDefinition>("dealer_slipway"));
}
QvrNavigationRequestRef ToMarket() { return std::make_shared<BlackmarketNavReq>(); }
QvrNavigationRequestRef ToStreet() {
    return CruiseNavReq::InDistrict(GameDatabase::Lookup<DistrictDefinition>("brinehook"));
}

// Needs a running CruiseProcess, as its result is used without asking whether there is one. That
// is why callers wait for the street first.
GameServerClient& Client() { return Scenes::FindFirst<CruiseProcess>()->GameServerClient(); }

// As many good evenings of driving would.
void Earn(TestPlayer& player, const CurrencyBundle& money) {
    WaitForStreet(player);
    const auto earned = Client().DebugGiveCurrency(money);
    // The server answers some frames later; the result is asked for only when it is there.
    player.WaitFor("money", [&] { return earned.IsDone(); });
    earned.Result();
}

// Both values go into the message: "The car is yorune, not nibbet" tells at once what went wrong.
void Expect(const std::string& what, const std::string& is, const std::string& wanted) {
    if (is != wanted) throw TestPlayer::GaveUp(fmt::format("{} is {}, not {}", what, is, wanted));
}

void TakePicture(TestPlayer& player, const std::string& folder, const char* what) {
    player.TakePicture(fmt::format("{}/{}.png", folder, what));
}

// For somebody with money: another car, then rare parts and a pack for the first one.
const Chapter Shops("shops", [](TestPlayer& player, const std::string& folder) {
    WaitForStreet(player);
    Travel(player, nullptr, ToDealer());
    player.Tap("SEE THE CARS");
    player.Tap("Yorune");
    player.Live(400);
    TakePicture(player, folder, "reel");
    player.Read("BUY");
    player.Live(60);
    TakePicture(player, folder, "other_car");
    player.Tap("BUY");
    player.TapToContinue();
    // The camera may be there while the screen is still black, and the picture would show nothing.
    player.WaitFor("celebration", [] {
        return Scenes::FindFirst<CarPurchaseCelebrationCamera>() && !BlackoutScreen::Instance()->Showing();
    });
    player.Live(40);
    TakePicture(player, folder, "celebration");
    player.Read("YORUNE");
    // Back to the first car before the parts are bought, because they go to the car in use and the
    // checks at the end expect them on this one.
    player.Tap("Change car");
    player.Tap("Nibbet");
    player.Tap("DRIVE");
    player.Read("NIBBET");

    Travel(player, "PLAY", ToMarket());
    // Ends by reading the entry to the rare parts, which proves that the market's first page is
    // back; the next purchase can start from there.
    const auto buy = [&](const char* way, const char* what, const char* picture) {
        player.Tap(way);
        player.Tap(what);
        player.Live(120);
        TakePicture(player, folder, picture);
        player.Tap("BUY");
        player.TapToContinue();
        player.Read("RARE\nPARTS");
    };
    buy("RARE\nPARTS", "Full Ring", "rare_part");
    buy("RARE\nPARTS", "Chase", "style");  // only who has a neon is offered it
    buy("Packs", "Rim Trio", "pack");
    // Out to the street before judging, so that the checks below read the car that is really
    // driven there.
    Travel(player, "Leave", ToStreet());
    WaitForStreet(player);
    const auto& build = *CarManager::All().front()->CarBuild();
    Expect("The car", build.CarDefinition->GetId(), "nibbet");
    Expect("Its neon", build.Neons.NeonLayoutDefinition->GetId(), "neon_full");
    Expect("The pulse of its neon", build.Neons.NeonPulseStyleDefinition->GetId(), "pulse_chase");
    const auto& packs = Client().GameData().ActiveCar()->PurchasedItemPacks();
    // An empty list has no front, so it is named "none" and the comparison fails with a readable
    // message.
    Expect("The pack", packs.empty() ? "none" : packs.front()->GetId(), "pack_rims");
});

// A car that costs too much. Without credits the store helps a little, with them they pay for it.
const Chapter Short("short", [](TestPlayer& player, const std::string& folder) {
    // Stops right after BUY and leaves the answer to the caller: the first time it is a refusal,
    // the second time an offer.
    const auto want = [&](const char* car) {
        Travel(player, nullptr, ToDealer());
        player.Tap("SEE THE CARS");
        player.Tap(car);
        player.Tap("BUY");
    };
    WaitForStreet(player);
    want("Rasuno");
    player.Read("Not enough cash. A money contract will fix that.");
    player.Live(60);
    TakePicture(player, folder, "not_enough");
    player.Tap("OK");
    player.Live(120);
    TakePicture(player, folder, "store");
    player.Tap("20");  // credits for 10,000
    player.Tap("Yes");
    player.TapToContinue();
    player.Live(120);
    // The store lies over the cars, so it takes two presses to get out, with frames between them
    // for the first one to take effect.
    player.PressKey(SDL_SCANCODE_ESCAPE);  // from the store
    player.Live(60);
    player.PressKey(SDL_SCANCODE_ESCAPE);  // and from the cars
    Travel(player, "Leave", ToStreet());

    // Enough credits to change the answer to the same wish. Earn waits for the street itself, so
    // it may follow the journey directly.
    Earn(player, GameDatabase::First<CurrencyTypes>().Credits->CreateBundle(200));
    want("Rasuno");
    player.Read("A LITTLE SHORT");
    player.Live(60);
    TakePicture(player, folder, "offer");
    player.Tap("BUY");
    player.TapToContinue();
    player.Read("Change car");
});

double MegabytesInUse() {
    // Hands freed memory back to the system first. Otherwise pages that the allocator merely keeps
    // would count as used.
    malloc_trim(0);
    std::ifstream file("/proc/self/statm");
    long all = 0, resident = 0;
    // The second number is the resident part, counted in pages. With pages of 4096 bytes, 100,000
    // of them give 390.6 MB.
    file >> all >> resident;
    return double(resident) * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

// Starts and ends in the street, so rounds can follow each other without anything between. The 600
// frames at each stop give the place time to load and to show whatever it keeps.
void WalkRound(TestPlayer& player) {
    Travel(player, nullptr, ToDealer());
    player.Tap("SEE THE CARS");
    player.Tap("Drovarr");
    player.Read("DROVARR");
    player.Live(600);
    player.PressKey(SDL_SCANCODE_ESCAPE);
    Travel(player, "Leave", ToMarket());
    player.Tap("RARE\nPARTS");
    player.Tap("Carousel");
    player.Live(600);
    player.PressKey(SDL_SCANCODE_ESCAPE);
    Travel(player, "Leave", std::make_shared<GarageNavReq>());
    player.Read("PLAY");
    player.Live(600);
    Travel(player, "PLAY", ToStreet());
    WaitForStreet(player);
    player.Live(600);
}

// An hour between garage, dealer, black market and street takes no memory with it.
const Chapter Walk("walk", [](TestPlayer& player, const std::string&) {
    WaitForStreet(player);
    constexpr double Hour = 3600, Tolerance = 0.05;
    for (int round = 0; round < 2; ++round) WalkRound(player);  // what is kept for good comes with the first ones
    const double start = Time::Now(), before = MegabytesInUse();
    int rounds = 0;
    // The clock is looked at between rounds, so the last one is finished even if the hour ends in
    // its middle. Both measurements are therefore taken at the same place, in the street.
    for (; Time::Now() < start + Hour; ++rounds) WalkRound(player);
    const double after = MegabytesInUse();
    fmt::print("{} rounds in an hour: {:.0f} MB before, {:.0f} MB after\n", rounds, before, after);
    // Measured both ways, as a large fall would make the comparison just as worthless. With 800 MB
    // before, 841 MB after is too much, as is 759 MB.
    if (std::abs(after - before) > before * Tolerance) throw TestPlayer::GaveUp("The hour has taken memory with it");
});

}  // namespace
