// Somebody without patience: everything is pressed twice, and Escape in every wait behind the black cover. What they
// pay for, are given and leave happens once all the same.
#include <SDL2/SDL_scancode.h>
#include <fmt/format.h>

#include <thread>

#include "app/navigation/DistrictNavReqs.h"
#include "engine/scene/Scenes.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/currency/Currency.h"
#include "garage/home/GarageHomeScreen.h"
#include "start/loop/GameplayLoopProcess.h"
#include "tools/chapters/Chapter.h"
#include "ui/LoadingIndicator.h"

namespace {

// Works only while the gameplay loop runs, so not before the sign-in has led there.
GameData& Player() { return Scenes::FindFirst<GameplayLoopProcess>()->GameServerClient().GameData(); }

const CurrencyDefinition& RacePass() { return *GameDatabase::First<CurrencyTypes>().RacePasses; }

// Without race passes: those come back with time.
std::string Book() {
    std::string book;
    // Amounts of zero are left out and the order is that of the wallet, giving for example "24x
    // [token], 5,000x [cash], 40x [credits], 1 cars, 2 contracts".
    for (const auto& part : Player().Wallet().CurrencyBundle())
        if (part.Amount && part.CurrencyDefinition.Get() != &RacePass()) book += part.ToString() + ", ";
    book += fmt::format("{} cars", Player().Cars().size());
    if (const auto& car = Player().ActiveCar())
        book += fmt::format(", {} contracts", car->ContractsInfo().Contracts().size());
    return book;
}

// Prints before it compares, so the output shows the state even when the chapter ends here.
void Expect(const std::string& after, const std::string& wanted) {
    const auto book = Book();
    fmt::print("After {}: {}\n", after, book);
    if (book != wanted) throw TestPlayer::GaveUp(fmt::format("After {} there are {}, not {}", after, book, wanted));
}

// Only a lower bound can be asked for, as their number may grow while the chapter runs.
void ExpectPasses(int least) {
    for (const auto& part : Player().Wallet().CurrencyBundle())
        if (part.CurrencyDefinition.Get() == &RacePass() && part.Amount < least)
            throw TestPlayer::GaveUp(fmt::format("There are {} race passes, not {}", part.Amount, least));
}

void LosePatience(TestPlayer& player) {
    // A hook left here, such as the one from KeyPlayer::WatchScreens, would press keys of its own
    // in between.
    player.BeforeTouch = nullptr;
    player.IsHasty = true;
    player.AfterFrame = [&player, frame = 0, isDown = false]() mutable {
        // Two frames out of 36, such as 36 and 37, and only under the black cover. If the cover
        // goes in between, this turns false and the key is let go.
        const bool isPressed = ++frame % 36 < 2 && LoadingIndicator::Instance()->IsBlack();
        // Reports only changes: down in frame 36, up in frame 38, nothing in between.
        if (isPressed != std::exchange(isDown, isPressed)) player.SetKey(SDL_SCANCODE_ESCAPE, isPressed);
        std::this_thread::sleep_for(std::chrono::microseconds(200));  // servers and disks keep real time
    };
}

// As many good evenings of driving would.
void Earn(TestPlayer& player) {
    auto& client = Scenes::FindFirst<GameplayLoopProcess>()->GameServerClient();
    const auto earned = client.DebugGiveCurrency(GameDatabase::First<CurrencyTypes>().Credits->CreateBundle(1000));
    player.WaitFor("money", [&] { return earned.IsDone(); });
    earned.Result();
}

void BuyRareParts(TestPlayer& player) {
    Travel(player, nullptr, std::make_shared<BlackmarketNavReq>());
    const auto buy = [&](std::initializer_list<const char*> presses, const char* book) {
        for (const char* press : presses) player.Tap(press);
        player.TapToContinue();
        player.Read("RARE\nPARTS");
        // The second press names the step, as "Full Ring" does, so each list needs at least two
        // entries.
        Expect(*(presses.begin() + 1), book);
    };
    // 40 credits and the 1000 earned make 1040, and the ring costs 50 of them. Paid for twice, it
    // would leave 940.
    buy({"RARE\nPARTS", "Full Ring", "BUY"}, "24x [token], 5,000x [cash], 990x [credits], 1 cars, 2 contracts");
    // The pack adds 6 tokens and 1,000 cash; given twice, it would show 36 and 7,000.
    buy({"Packs", "Harbour Hello", "TAKE IT"}, "30x [token], 6,000x [cash], 990x [credits], 1 cars, 2 contracts");
    Travel(player, "Leave", std::make_shared<GarageNavReq>());
    player.Read("Change car");
}

void FitBonnet(TestPlayer& player) {
    for (const char* press : {"Customise", "Unlock all items", "BUY", "CONTINUE", "Mods", "Bonnet", "Vented Bonnet",
                              "INSTALL", "1 change", "CHECK OUT"}) {
        player.Live(60);
        player.Tap(press);
    }
    player.Read("Change car");
    // Unlocking and checkout together take 600 cash and 175 credits off the last state.
    Expect("all parts and a bonnet", "30x [token], 5,400x [cash], 815x [credits], 1 cars, 2 contracts");
}

const Chapter Hasty("hasty", [](TestPlayer& player, const std::string& folder) {
    // Comes before the sign-in, so that the very first taps are already doubled.
    LosePatience(player);
    player.SignInAsGuest("Rix_3");
    SkipLessons(player);
    player.BuyFirstCar();
    player.WaitFor("garage", [] { return Scenes::FindFirst<GarageHomeScreen>() != nullptr; });
    Expect("the first car", "30x [token], 5,000x [cash], 40x [credits], 1 cars, 0 contracts");
    SignPartsContract(player);
    // Signing costs 6 of the 30 tokens, once, although each button was pressed twice.
    Expect("a contract", "24x [token], 5,000x [cash], 40x [credits], 1 cars, 1 contracts");
    Chapter::All().at("sprint")(player, folder);
    // The money must be unchanged after both races, while a second contract has come along.
    Expect("a lost race and a won one", "24x [token], 5,000x [cash], 40x [credits], 1 cars, 2 contracts");
    ExpectPasses(8);
    Earn(player);
    BuyRareParts(player);
    FitBonnet(player);
});

}  // namespace
