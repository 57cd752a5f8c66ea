/*
 * Lets several copies of the game play with each other, each with a folder whose name decides its
 * part. The chapters run in real time through LiveUntil, because the copies share no other clock,
 * and they find each other by Other, by chat or by the pictures they save. Jolts and the count of
 * frames without data tell how smoothly the other car moves. The chat's button has a chapter of
 * its own, for one player alone, which presses through the screens and looks for controls beneath
 * it.
 */
#include <SDL2/SDL.h>
#include <fmt/format.h>

#include <cstdlib>
#include <filesystem>
#include <thread>

#include "app/links/InboundLinkManager.h"
#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/IWorldMap.h"
#include "cars/drivers/WayDrivers.h"
#include "engine/assets/Assets.h"
#include "engine/controls/Selectable.h"
#include "engine/graphics/ImageFile.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Files.h"
#include "engine/ui/HitTest.h"
#include "gamedata/GameDatabase.h"
#include "realtime/ChatHub.h"
#include "realtime/StreamedCarManager.h"
#include "realtime/chat/ChatMessageBubble.h"
#include "realtime/chat/DraggableBubble.h"
#include "tools/chapters/Chapter.h"
#include "world/CourseBook.h"

// Played by several games at once, each in a folder with its player's name: tools/together.

namespace {

using Clock = std::chrono::steady_clock;

// Frames of real time: the other game and the network between have no other. Where the machine is late, as many follow
// as were missed: a crowded one would slow down one of the players.
// Returns by how much it was late at worst.
std::chrono::milliseconds LiveUntil(TestPlayer& player, const std::function<bool()>& isOver) {
    // A sixtieth of a second, in whole microseconds.
    constexpr std::chrono::microseconds frame{16'667};
    Clock::duration late{};
    // The next moment is reckoned from the last planned one, not from now. After a stall of 50 ms
    // the following moments have already passed, sleep_until returns at once, and about three
    // frames run without a pause until the plan is met again. If it is over from the start, no
    // frame is played.
    for (auto next = Clock::now(); !isOver(); next += frame) {
        std::this_thread::sleep_until(next);
        // Taken before the frame is played, so it holds the delay that earlier frames and the
        // system's sleep have left.
        late = std::max(late, Clock::now() - next);
        player.Live(1);
    }
    return std::chrono::duration_cast<std::chrono::milliseconds>(late);
}

// By how much a car leaves its way within a frame, in metres: what the eye sees as a jolt.
class Jolts {
public:
    void See(const CarManager& car) {
        // The place is that of the part that is drawn, not of the car's own object, since the eye
        // follows the picture.
        const Vec3 place = car.Owner().GetInChildren<Renderer>(true)->Owner().Position(), step = place - _place;
        _all.push_back(glm::length(step - _step));
        _place = place, _step = step;
    }
    // Sorts the values in place, so their order in time is lost, and it needs at least one of
    // them.
    std::string Text() {
        std::ranges::sort(_all);
        // The value below which the given share lies: of 1001 values, 0.99 picks number 990,
        // counted from zero.
        const auto at = [&](double share) { return _all[std::size_t(double(_all.size() - 1) * share)]; };
        return fmt::format("{:.3f} m in the median, {:.3f} in one frame of a hundred, {:.3f} in one of a thousand",
                           at(0.5), at(0.99), at(0.999));
    }

private:
    Vec3 _place{0}, _step{0};
    std::vector<float> _all;
};

// Null as long as there is no other car or its stream does not play yet. Of several it looks at
// the first alone, so callers ask again each time instead of keeping the pointer.
const StreamedCarManager* Other() {
    const auto& all = StreamedCarManager::All();
    return !all.empty() && all.front()->IsPlaying() ? all.front() : nullptr;
}

// Puts the pictures side by side row by row: with a width of 1280, 5120 bytes of the left one,
// then 5120 of the right one. Width and height are taken from the left, so both have to be of the
// same size.
void SaveBeside(const std::string& left, const std::string& right, const std::string& file) {
    const auto one = ReadImage(Files::Read(left)), two = ReadImage(Files::Read(right));
    std::vector<std::uint8_t> both;
    const std::size_t row = std::size_t(one.width) * 4;
    for (int y = 0; y < one.height; ++y)
        for (const auto* picture : {&one, &two})
            both.insert(both.end(), picture->pixels.begin() + std::ptrdiff_t(row * y),
                        picture->pixels.begin() + std::ptrdiff_t(row * (y + 1)));
    Files::Save(file, WritePng(one.width * 2, one.height, 4, both));
}

const Chapter Together("together", [](TestPlayer& player, const std::string& folder) {
    // The end of the folder's name decides who is who: name, place on the road and line in the
    // print follow from it.
    const bool isFirst = folder.ends_with("one");
    player.SignInAsGuest(isFirst ? "Mio_7" : "Saffi_9");
    WaitForStreet(player);
    const Ref car = CarManager::All().front();
    const HeldAsset<CourseBook> book("world/brinehook/courses");
    const auto road = std::ranges::find_if(book->Courses.Roads, &Course::IsLoop);
    const Spline way = road->ToSpline();
    // Places the car so many metres along the road. The spline is asked by share, so 40 m of 2000
    // m is 0.02, and the direction comes from the point one metre further on. It is set down 0.4 m
    // above the road, so that it does not begin inside it.
    const auto stand = [&](float along, bool looksBack) {
        const auto on = [&](float metres) { return way.Evaluate(metres / way.Length()).position; };
        const Vec3 ahead = on(along + 1) - on(along);
        car->ResetToLocation(on(along) + Up * 0.4f, LookRotation(looksBack ? -ahead : ahead));
    };

    // Twenty metres apart and both looking ahead, so the cars start one behind the other and not
    // in the same spot.
    stand(isFirst ? 40 : 20, false);
    RacingDriver driver(*car, way);
    const auto& simulator = *car->Owner().GetInChildren<CarSimulator>();
    const char* minutes = std::getenv("MINUTES");
    const auto patience = Clock::now() + std::chrono::seconds(90);
    // Empty until the other car is first seen. The minutes count from there, so a late partner
    // shortens nothing.
    std::optional<Clock::time_point> end;
    bool wasDry = false;
    int frames = 0, dry = 0;
    std::string gaps;  // in which second each began
    Jolts own, its;
    // Called once for each frame, before it is played: it steers first, so the car keeps driving
    // while the other is still awaited, and only then measures.
    const auto late = LiveUntil(player, [&] {
        player.Steer(driver.GenerateFrameInput(simulator, {}));
        if (!end && Clock::now() > patience) throw TestPlayer::GaveUp("The other player does not come");
        // Without the other car nothing is measured. Before the meeting this waits on; after it,
        // it still ends in time if the other has left.
        if (!Other()) return end && Clock::now() > *end;
        // Five minutes, or as many as the environment says; set at the first sight and not moved
        // again.
        if (!end) end = Clock::now() + std::chrono::seconds(60 * (minutes ? std::atoi(minutes) : 5));
        ++frames;
        own.See(*car);
        for (const auto* one : CarManager::All())
            if (one != car.Get()) its.See(*one);
        const bool isDry = Other()->IsReadingOutOfRange();
        // Noted only where a gap begins, so a long one appears once. The seconds are those with
        // the other car in sight: frame 600 gives 10.
        if (isDry && !wasDry) gaps += fmt::format(" {}", frames / 60);
        // Assigns first and then adds: the frame is remembered for the next comparison, and a dry
        // one counts as 1.
        dry += wasDry = isDry;
        return Clock::now() > *end;
    });
    // The last input would otherwise stay in force, and the car would drive on.
    player.Steer({});
    fmt::print(
        "{} saw the other car for {} frames, {} of them without data{}; the machine was late by {} ms at worst\n",
        isFirst ? "One" : "Two", frames, dry, gaps.empty() ? "" : ", in seconds" + gaps, late.count());

    fmt::print("Jolts of the own car: {}; of the other: {}\n", own.Text(), its.Text());

    // Face to face for the picture.
    stand(isFirst ? 60 : 74, !isFirst);
    const auto start = Clock::now();
    // Twelve seconds for both games to arrive at this point and for the cars to come to rest in
    // each other's view.
    LiveUntil(player, [&] { return Clock::now() > start + std::chrono::seconds(12); });
    player.TakePicture(folder + "/seen.png");
    // Works because "one" and "two" are of the same length: "games/one" loses three letters and
    // becomes "games/two/seen.png".
    const std::string others = folder.substr(0, folder.size() - 3) + (isFirst ? "two" : "one") + "/seen.png";
    LiveUntil(player, [&] { return std::filesystem::exists(others); });
    // The file exists from its first byte on, so the other game gets two more seconds to finish
    // writing it. The end is reckoned once, when the lambda is made.
    LiveUntil(player, [&, until = Clock::now() + std::chrono::seconds(2)] { return Clock::now() > until; });
    // Left to the second player, so that the two games do not both write the joint picture.
    if (!isFirst) SaveBeside(others, folder + "/seen.png", folder + "/both.png");
    // Thrown last, so that the figures and pictures are there when somebody wants to know why.
    if (dry > 0) throw TestPlayer::GaveUp(fmt::format("The other car stood without data for {} frames", dry));
});

// Everybody in the places where cars stand side by side.
const Chapter Meet("meet", [](TestPlayer& player, const std::string& folder) {
    const auto name = std::filesystem::path(folder).filename().string();
    player.SignInAsGuest(name);
    // Spreads the cars by the length of the name, without any agreement between the games: six
    // letters take the first entry, seven the second. The array is gone after this line, but the
    // pointer leads to a literal, which stays.
    if (const char* car = std::array{"Rasuno", "Drovarr", ""}[name.size() % 3]; *car) {
        player.Tap("Change car");
        player.Tap(car);
        player.Tap("DRIVE");
        player.Live(60);
    }
    WaitForStreet(player);
    // Nothing has to be left before the first journey. Each visit then notes the button that leads
    // out of its place, for the next one to use.
    const char* wayOut = nullptr;
    const auto visit = [&](const char* place, const QvrNavigationRequestRef& there, const char* next) {
        Travel(player, wayOut, there);
        wayOut = next;
        // Picture and departure are both reckoned from the arrival, 14 and 18 s after it, so a
        // slow picture does not lengthen the stay. The four seconds between keep the car in place
        // for those who take theirs a little later.
        const auto start = Clock::now();
        LiveUntil(player, [&] { return Clock::now() > start + std::chrono::seconds(14); });
        player.TakePicture(fmt::format("{}/{}.png", folder, place));
        LiveUntil(player, [&] { return Clock::now() > start + std::chrono::seconds(18); });
    };
    const auto dealer = [](const char* id) {
        return std::make_shared<CarDealerNavReq>(GameDatabase::Lookup<CarDealerDefinition>(id));
    };
    visit("stables", dealer("dealer_stables"), "Leave");
    visit("market", std::make_shared<BlackmarketNavReq>(), "Leave");
    visit("slipway", dealer("dealer_slipway"), "Leave");
});

// Friends follow a link into a lobby of their own, one of them from the street.
const Chapter Friends("friends", [](TestPlayer& player, const std::string& folder) {
    const bool isFirst = folder.ends_with("one");
    player.SignInAsGuest(isFirst ? "Mio_7" : "Saffi_9");
    // The other one follows the link from the garage, so both situations are tried in one run.
    if (isFirst) WaitForStreet(player);
    InboundLinkManager::TryHandleInboundLink("play-qvr://lobby-code/GULL-42");
    player.Read("Yes");
    player.Live(60);
    player.TakePicture(folder + "/question.png");
    player.Tap("Yes");
    player.Live(60);
    player.TakePicture(folder + "/lobby.png");
    player.Tap("DONE");
    WaitForStreet(player);
    player.TakePicture(folder + "/street.png");
    const auto patience = Clock::now() + std::chrono::seconds(90);
    // Ends with the friend or with the patience, so it has to be asked afterwards which of the two
    // it was.
    LiveUntil(player, [&] { return Other() || Clock::now() > patience; });
    if (!Other()) throw TestPlayer::GaveUp("The friend does not come");
    LiveUntil(player, [&, until = Clock::now() + std::chrono::seconds(6)] { return Clock::now() > until; });
    player.TakePicture(folder + "/together.png");
    // Stays a while after its own picture, so that the friend's game can still take one with both
    // cars in it.
    LiveUntil(player, [&, until = Clock::now() + std::chrono::seconds(8)] { return Clock::now() > until; });
});

// One writes whatever people write, the other reads it and writes back.
const Chapter Talk("talk", [](TestPlayer& player, const std::string& folder) {
    // The end is reckoned when the wait begins and kept in the lambda; reckoned inside, it would
    // move on with every frame.
    const auto wait = [&](int seconds) {
        LiveUntil(player, [end = Clock::now() + std::chrono::seconds(seconds)] { return Clock::now() > end; });
    };
    const auto look = [&](const char* what) { player.TakePicture(fmt::format("{}/{}.png", folder, what)); };
    const bool isReader = folder.ends_with("one");
    player.SignInAsGuest(isReader ? "Mio_7" : "Saffi_9");
    player.Read("PLAY");
    // The writer's part, which returns at its end, so everything below belongs to the reader.
    // Seven lines with 9 s before each take about 63 s; the last 20 s keep the game open for the
    // answers.
    if (!isReader) {
        for (const char* line :
             {"Are you there?", "<b>Bold</b> <size=900%>and</size> <color=#ff0000>red</color>",
              "My line: https://gulls.example/tidewall", "今夜ロープウォークで走りませんか？ニトロなし、二周",
              "Straßenverkehrsordnungswidrigkeitenverhinderungswettbewerb", "🚗💨 first\nsecond", "This is bullshit"}) {
            wait(9);
            ChatHub::Instance()->SendMessageToActiveChannel(line);
        }
        return wait(20);
    }
    player.WaitFor("message", [] { return Scenes::FindFirst<ChatMessageBubble>() != nullptr; });
    player.Live(40);
    look("bubble");
    Scenes::FindFirst<DraggableBubble>()->OnClick();
    // The first line is already there when this begins, so a minute is enough to see the others
    // arrive.
    wait(60);
    look("read");
    // Eight messages with ten frames after each, about 80 frames in all, far quicker than the
    // writer's 9 s apiece. The picture shows how the chat answers that.
    for (int i = 0; i < 8; ++i) {
        player.Type("Again");
        player.PressKey(SDL_SCANCODE_RETURN);
        player.Live(10);
    }
    wait(1);
    look("too_fast");
});

void SetShape(TestPlayer& player, IVec2 size) {
    // SDL numbers its windows from 1, so this is the first one created. The frames after it let
    // the layout follow the new size.
    SDL_SetWindowSize(SDL_GetWindowFromID(1), size.x, size.y);
    player.Live(40);
}

// What a finger would press if the chat's button were not there.
void ExpectNothingBelowButton(const std::string& where) {
    const auto* button = Scenes::FindFirst<DraggableBubble>();
    // Where the button is not shown there is nothing it could cover.
    if (!button) return;
    // Corners 0 and 2 lie opposite each other, so mixing them by shares gives any point of the
    // rectangle: here the middle and the middles of the four sides.
    const auto corners = button->Rectangle().WorldCorners();
    for (const Vec2& share : {Vec2{0.5f, 0.5f}, {0.5f, 0}, {0, 0.5f}, {0.5f, 1}, {1, 0.5f}})
        for (const auto* hit : HitTest::All(glm::mix(Vec2(corners[0]), Vec2(corners[2]), share))) {
            // The button's own parts are passed over. The first thing beyond them decides: if it
            // belongs to a control, the button is in its way; if not, the search at this point
            // ends, as whatever comes after is covered anyway.
            if (hit->IsChildOf(button->Owner())) continue;
            if (const auto* control = hit->GetInParents<Selectable>())
                throw TestPlayer::GaveUp("The chat's button lies on " + control->Owner().Name() + " in " + where);
            break;
        }
}

// The chat's button floats over every screen, and covers nothing on any: pictures in three shapes of the screen.
const Chapter Bubble("bubble", [](TestPlayer& player, const std::string& folder) {
    int count = 0;
    const auto look = [&](const std::string& what) {
        player.Live(120);
        // Numbers the pictures in the order of the screens, as in 01_garage_1280x576.png, so that
        // they sort as they were taken.
        ++count;
        // The shape 1280 by 720 comes last, so every screen is left, and the next one entered, in
        // the same shape.
        for (const IVec2& size : {IVec2{1280, 576}, {960, 720}, {1280, 720}}) {
            SetShape(player, size);
            ExpectNothingBelowButton(what);
            player.TakePicture(fmt::format("{}/{:02}_{}_{}x{}.png", folder, count, what, size.x, size.y));
        }
    };
    // Frames before the key, so that the screen can take it, and after it, so that the one below
    // is back when the next tap comes.
    const auto back = [&] {
        player.Live(60);
        player.PressKey(SDL_SCANCODE_ESCAPE);
        player.Live(60);
    };
    player.SignInAsGuest("Saffi_9");
    player.Read("PLAY");
    look("garage");
    for (const char* way : {"Change car", "Level road", "Missions", "Browse contracts"}) {
        player.Tap(way);
        look(way);
        back();
    }
    player.Tap("Random lobby");
    look("lobby");
    player.Tap("DONE");
    for (const char* way : {"Settings", "Mail", "Store"}) {
        player.TapButton(way);
        look(way);
        back();
    }
    player.TapButton("Photo");
    look("photo");
    // The photo mode is left by its own button here, not by Escape as the screens in the loops.
    player.TapButton("Back");
    player.Tap("Customise");
    look("Customise");
    for (const char* way : {"Mods", "Wheels"}) {
        player.Tap(way);
        look(way);
        back();
    }
    player.Tap("Paint");
    player.Tap("Livery");
    player.Read("NEW DECALS");
    // The decals open first with the livery, so they are closed before the picture; the two steps
    // back after it lead out of the livery and the paint.
    back();
    look("livery");
    back();
    back();
    player.Tap("PLAY");
    look("map");
    // Given to the map that PLAY has opened, which leads to the dealer without searching for his
    // icon.
    IWorldMap::Instance->OnNavRequestGenerated(
        std::make_shared<CarDealerNavReq>(GameDatabase::Lookup<CarDealerDefinition>("dealer_stables")));
    player.Tap("SEE THE CARS");
    look("dealer");
    back();
    Travel(player, "Leave", std::make_shared<BlackmarketNavReq>());
    player.Tap("Packs");
    look("market");
});

}  // namespace
