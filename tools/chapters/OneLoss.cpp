#include "engine/scene/Scenes.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/items/EarnableDefinition.h"
#include "hud/RaceHudScreen.h"
#include "hud/RaceScreens.h"
#include "model/ContractOffer.h"
#include "tools/chapters/ActivityPlayer.h"

namespace {

// For something that the car has not earned yet.
Ref<Contract> SignForOneLoss(const ActivityPlayer& driver) {
    const Ref car = driver.Client().GameData().ActiveCar();
    for (const auto& item : GameDatabase::GetAllElements<CarEarnableDefinition>()) {
        const auto offer = ContractOffer::For(*car, item);
        const bool isWanted = offer && offer->Blueprint.Features.SuddenDeath && offer->Blueprint.Features.Sequential;
        if (!isWanted || offer->WhyNot(*car, driver.Client().GameData().Wallet())) continue;
        const auto signing = driver.Client().StartRegularContract(car, item);
        driver.Player().WaitFor("contract", [&] { return signing.IsDone(); });
        return signing.Result();
    }
    throw TestPlayer::GaveUp("No contract ends with one loss");
}

// The portal warns, nobody offers a second try, and the card says how it ended.
const Chapter OneLoss("oneloss", [](TestPlayer& player, const std::string& folder) {
    player.SignInAsGuest("Wilma_3");
    ActivityPlayer driver(player, folder);
    const Ref everything = driver.Contracts().Contracts().front();
    driver.Await("end of the contract for everything", driver.Client().DebugCompleteContract(everything));
    const auto contract = SignForOneLoss(driver);
    const auto& races = contract->Races();
    driver.TravelTo(races.back()->RaceDefinition->GetId());
    if (player.Find("PLAY")) throw TestPlayer::GaveUp("The last race is open before the first is won");

    driver.TravelTo(races.front()->RaceDefinition->GetId());
    player.Read("PLAY");
    player.Live(60);
    driver.Photograph("oneloss_portal");
    player.Tap("PLAY");
    player.Read("One loss ends it");
    player.Live(60);
    driver.Photograph("oneloss_warning");
    player.Tap("OK");
    player.WaitFor("introduction", [] { return Scenes::FindFirst<RaceIntroScreen>() != nullptr; });
    player.WaitFor("face-off", [] { return !Scenes::FindFirst<RaceIntroScreen>(); });
    player.Live(120);
    driver.Player().CloseHelp();
    player.Tap("START");
    player.WaitFor("race", [] { return Scenes::FindFirst<RaceHudScreen>() != nullptr; });
    player.Live(300);
    Scenes::FindFirst<RaceHudScreen>()->OnForfeit();
    player.Read("YOU GAVE UP");
    player.Live(90);
    driver.Photograph("oneloss_result");
    if (player.Find("RETRY")) throw TestPlayer::GaveUp("A lost contract offers another try");
    player.Tap("Quit");
    player.Live(150);
    driver.Photograph("oneloss_progress");
    player.Tap("CONTINUE");
    player.WaitFor("end of the contract",
                   [&] { return contract->FailureReason() == ContractFailureReason::SuddenDeath; });
    WaitForStreet(player);
});

}  // namespace
