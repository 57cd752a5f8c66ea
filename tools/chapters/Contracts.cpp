/*
 * Three chapters play contracts through the texts a player would tap, and look at the game's data
 * only to know when to go on. The first signs two parts contracts, plays the sprint and the drift
 * zone within itself and ends what is still active by debug calls. Payday then collects in the
 * garage until the car's list is empty and fits the new bonnet, so it needs a state with finished
 * contracts. Letters takes what waits among the missions and in the mail, and leaves the player on
 * the street.
 */
#include <SDL2/SDL_scancode.h>

#include "app/navigation/DistrictNavReqs.h"
#include "engine/scene/Scenes.h"
#include "gamedata/GameDatabase.h"
#include "start/loop/CruiseProcess.h"
#include "tools/chapters/ActivityPlayer.h"

void SignPartsContract(TestPlayer& player) {
    player.Tap("Browse contracts");
    player.Tap("Parts contract");
    player.Tap("START");
    // START brings two requests to go on, one after the other. Waiting until the first has gone
    // keeps the second tap from landing on it again.
    for (const char* shown : {"the contract", "where it leads"}) {
        player.TapToContinue();
        player.WaitFor(shown, [&] { return !player.IsAskedToGoOn(); });
        player.Live(120);
    }
    // Seen here, the garage is ready for the next tap, which lets a caller sign several contracts
    // in a row.
    player.Read("Change car");
}

namespace {

void Photograph(TestPlayer& player, const std::string& folder, const char* what) {
    player.Live(60);
    player.TakePicture(fmt::format("{}/{}.png", folder, what));
}

// The first one is driven, the other one gets done.
const Chapter Contracts("contracts", [](TestPlayer& player, const std::string& folder) {
    player.Read("PLAY");
    for (int contracts = 0; contracts < 2; ++contracts) SignPartsContract(player);
    Photograph(player, folder, "signed");
    {
        // The braces end this driver before other chapters take over the same player.
        const ActivityPlayer driver(player, folder);
        const auto& second = driver.Contracts().Contracts().back();
        driver.Await("second contract", driver.Client().DebugCompleteContract(second));
    }
    for (const char* drive : {"sprint", "driftzone"}) Chapter::All().at(drive)(player, folder);
    // It may have asked for others.
    const ActivityPlayer driver(player, folder);
    // Contracts in any other state are passed over.
    for (const auto& contract : driver.Contracts().Contracts())
        if (contract->State() == ContractState::Active)
            driver.Await("end of a contract", driver.Client().DebugCompleteContract(contract));
});

// The part that the first contract brought.
void FitBonnet(TestPlayer& player, const Car& car) {
    // Each tap opens the screen that holds the next text, so the order is fixed. "1 change" counts
    // on the bonnet being the only edit.
    for (const char* choice : {"Customise", "Mods", "Bonnet", "Vented Bonnet", "INSTALL", "1 change", "CHECK OUT"}) {
        player.Live(60);
        player.Tap(choice);
    }
    player.Read("Change car");
    const auto& fitted = car.Build().InstalledModDefinitions;
    // Ids of bonnets begin with the id of their car, so comparing only the ending serves whichever
    // car is driven.
    if (!std::ranges::any_of(fitted, [](const auto& mod) { return mod->GetId().ends_with("_hood_vent"); }))
        throw TestPlayer::GaveUp("The car does not have its new bonnet");
}

const Chapter Payday("payday", [](TestPlayer& player, const std::string& folder) {
    const auto photograph = [&](const char* what) { Photograph(player, folder, what); };
    WaitForStreet(player);
    const Ref car = Scenes::FindFirst<CruiseProcess>()->GameServerClient().GameData().ActiveCar();
    // Bound by reference: the loop below ends only because this list shrinks while contracts are
    // collected.
    const auto& contracts = car->ContractsInfo().Contracts();
    Travel(player, nullptr, std::make_shared<GarageNavReq>());
    player.Tap("Ready to collect");
    photograph("ready");
    for (int collected = 0; !contracts.empty(); ++collected) {
        // Kept beyond its removal from the list, so that the wait at the end of the round can tell
        // it from the next one in front.
        const Ref contract = contracts.front();
        const bool pays = !contract->Rewards.empty();  // those of developers bring nothing
        player.Tap("COLLECT");
        if (pays) {
            player.Live(150);
            // The first round saves "reward" and "paid", a later one "next_reward" and
            // "next_paid", so the first pictures are not overwritten.
            photograph(collected ? "next_reward" : "reward");
            player.WaitFor("question to go on", [&] { return player.IsAskedToGoOn(); });
            photograph(collected ? "next_paid" : "paid");
            player.TapToContinue();
        }
        // Emptiness is asked first, because an empty list has no front to compare.
        player.WaitFor("end of the contract", [&] { return contracts.empty() || contracts.front() != contract; });
    }
    // The list can be empty before the screen shows it, and Escape should come only after the last
    // button has gone.
    player.WaitFor("end of the collecting", [&] { return !player.Find("COLLECT"); });
    player.Live(120);
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.Read("Change car");
    FitBonnet(player, *car);
    photograph("fitted");
});

// What else there is to collect after that.
const Chapter Letters("letters", [](TestPlayer& player, const std::string& folder) {
    const auto photograph = [&](const char* what) { Photograph(player, folder, what); };
    player.Tap("Missions");
    photograph("missions");
    player.Tap("COLLECT");
    player.TapToContinue();
    player.Live(120);
    player.PressKey(SDL_SCANCODE_ESCAPE);

    player.TapButton("Mail");
    player.Tap("Paid in full");
    photograph("mail");
    player.Tap("COLLECT");
    player.TapToContinue();
    player.Tap("Delete");  // only what is collected can go
    player.WaitFor("end of the letter", [&] { return !player.Find("Paid in full"); });
    player.PressKey(SDL_SCANCODE_ESCAPE);
    // Brinehook is the district whose courses Drive loads, so a drive can follow from here.
    Travel(player, "PLAY", CruiseNavReq::InDistrict(GameDatabase::Lookup<DistrictDefinition>("brinehook")));
    WaitForStreet(player);
});

}  // namespace
