#include <SDL2/SDL_scancode.h>
#include <fmt/format.h>
#include <malloc.h>
#include <unistd.h>

#include <fstream>

#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/IWorldMap.h"
#include "engine/core/Time.h"
#include "engine/scene/Scene.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/currency/CurrencyDefinition.h"
#include "start/loop/CruiseProcess.h"
#include "tools/chapters/Chapter.h"

namespace {

// What somebody chooses on the map, which they have opened by a tap where they are not on the street.
void Travel(TestPlayer& player, const char* wayOut, const QvrNavigationRequestRef& there) {
    if (wayOut) {
        player.Tap(wayOut);
        player.WaitFor("map", [] { return IWorldMap::Instance && IWorldMap::Instance->IsOpen(); });
        player.Live(60);
    } else {
        WaitForStreet(player);
    }
    IWorldMap::Instance->OnNavRequestGenerated(there);
}

QvrNavigationRequestRef ToDealer() {
    return std::make_shared<CarDealerNavReq>(GameDatabase::Lookup<CarDealerDefinition>("dealer_slipway"));
}
QvrNavigationRequestRef ToMarket() { return std::make_shared<BlackmarketNavReq>(); }
QvrNavigationRequestRef ToStreet() {
    return CruiseNavReq::InDistrict(GameDatabase::Lookup<DistrictDefinition>("brinehook"));
}

// As a good evening of driving would.
void Earn(TestPlayer& player, int cash) {
    WaitForStreet(player);
    auto& client = Scenes::FindFirst<CruiseProcess>()->GameServerClient();
    const auto earned = client.DebugGiveCurrency(GameDatabase::First<CurrencyTypes>().Cash->CreateBundle(cash));
    player.WaitFor("money", [&] { return earned.IsDone(); });
    earned.Result();
}

void Expect(const std::string& what, const std::string& is, const std::string& wanted) {
    if (is != wanted) throw TestPlayer::GaveUp(fmt::format("{} is {}, not {}", what, is, wanted));
}

// The second car, and a rare part for it.
const Chapter Shops("shops", [](TestPlayer& player, const std::string& folder) {
    Earn(player, 40000);
    Travel(player, nullptr, ToDealer());
    player.Tap("SEE THE CARS");
    player.Tap("Rasuno");
    player.Live(400);
    player.TakePicture(folder + "/reel.png");
    player.Read("BUY");
    player.Live(60);
    player.TakePicture(folder + "/second_car.png");
    player.Tap("BUY");
    player.TapToContinue();

    Travel(player, "PLAY", ToMarket());
    player.Tap("Rare parts");
    player.Tap("Chase");
    player.Live(120);
    player.TakePicture(folder + "/rare_part.png");
    player.Tap("BUY");
    player.TapToContinue();
    player.Read("Rare parts");
    Travel(player, "LEAVE", ToStreet());
    WaitForStreet(player);
    const auto& build = *CarManager::All().front()->CarBuild();
    Expect("The car", build.CarDefinition->GetId(), "rasuno");
    Expect("The pulse of its neons", build.Neons.NeonPulseStyleDefinition->GetId(), "pulse_chase");
});

double MegabytesInUse() {
    malloc_trim(0);
    std::ifstream file("/proc/self/statm");
    long all = 0, resident = 0;
    file >> all >> resident;
    return double(resident) * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

void WalkRound(TestPlayer& player) {
    Travel(player, nullptr, ToDealer());
    player.Tap("SEE THE CARS");
    player.Tap("Drovarr");
    player.Read("DROVARR");
    player.Live(600);
    player.PressKey(SDL_SCANCODE_ESCAPE);
    Travel(player, "Leave", ToMarket());
    player.Tap("Rare parts");
    player.Tap("Carousel");
    player.Live(600);
    player.PressKey(SDL_SCANCODE_ESCAPE);
    Travel(player, "LEAVE", std::make_shared<GarageNavReq>());
    player.Read("PLAY");
    player.Live(600);
    Travel(player, "PLAY", ToStreet());
    WaitForStreet(player);
    player.Live(600);
}

// An hour between garage, dealer, black market and street takes no memory with it.
const Chapter Walk("walk", [](TestPlayer& player, const std::string&) {
    constexpr double Hour = 3600, Tolerance = 0.05;
    for (int round = 0; round < 2; ++round) WalkRound(player);  // what is kept for good comes with the first ones
    const double start = Time::Now(), before = MegabytesInUse();
    int rounds = 0;
    for (; Time::Now() < start + Hour; ++rounds) WalkRound(player);
    const double after = MegabytesInUse();
    fmt::print("{} rounds in an hour: {:.0f} MB before, {:.0f} MB after\n", rounds, before, after);
    if (std::abs(after - before) > before * Tolerance) throw TestPlayer::GaveUp("The hour has taken memory with it");
});

}  // namespace
