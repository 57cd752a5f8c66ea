// Somebody without patience: everything is pressed twice, and Escape in every wait behind the black cover. What they
// pay for, are given and leave happens once all the same.
#include <SDL2/SDL_scancode.h>
#include <fmt/format.h>

#include <thread>

#include "engine/scene/Scenes.h"
#include "garage/home/GarageHomeScreen.h"
#include "start/loop/GameplayLoopProcess.h"
#include "tools/chapters/Chapter.h"
#include "ui/LoadingIndicator.h"

namespace {

GameData& Player() { return Scenes::FindFirst<GameplayLoopProcess>()->GameServerClient().GameData(); }

std::string Book() {
    std::string book;
    for (const auto& part : Player().Wallet().CurrencyBundle())
        if (part.Amount) book += part.ToString() + ", ";
    book += fmt::format("{} cars", Player().Cars().size());
    if (const auto& car = Player().ActiveCar())
        book += fmt::format(", {} contracts", car->ContractsInfo().Contracts().size());
    return book;
}

void Expect(const std::string& after, const std::string& wanted) {
    const auto book = Book();
    fmt::print("After {}: {}\n", after, book);
    if (book != wanted) throw TestPlayer::GaveUp(fmt::format("After {} there are {}, not {}", after, book, wanted));
}

void LosePatience(TestPlayer& player) {
    player.IsHasty = true;
    player.AfterFrame = [&player, frame = 0, isDown = false]() mutable {
        const bool isPressed = ++frame % 36 < 2 && LoadingIndicator::Instance()->IsBlack();
        if (isPressed != std::exchange(isDown, isPressed)) player.SetKey(SDL_SCANCODE_ESCAPE, isPressed);
        std::this_thread::sleep_for(std::chrono::microseconds(200));  // servers and disks keep real time
    };
}

const Chapter Hasty("hasty", [](TestPlayer& player, const std::string& folder) {
    LosePatience(player);
    player.SignInAsGuest("Rix_3");
    SkipLessons(player);
    player.BuyFirstCar();
    player.WaitFor("garage", [] { return Scenes::FindFirst<GarageHomeScreen>() != nullptr; });
    Expect("the first car", "10x [race_pass], 30x [token], 5,000x [cash], 40x [credits], 1 cars, 0 contracts");
    SignPartsContract(player);
    Expect("a contract", "10x [race_pass], 24x [token], 5,000x [cash], 40x [credits], 1 cars, 1 contracts");
    Chapter::All().at("sprint")(player, folder);
    Expect("a lost race and a won one", "8x [race_pass], 24x [token], 5,000x [cash], 40x [credits], 1 cars, 2 contracts");
});

}  // namespace
