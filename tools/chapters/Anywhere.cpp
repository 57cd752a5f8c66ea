// What nobody planned, in every place: links that arrive there, and buttons that are tapped twice.
#include <SDL2/SDL_scancode.h>
#include <fmt/format.h>

#include <mutex>
#include <set>

#include "app/links/InboundLinkManager.h"
#include "app/navigation/DistrictNavReqs.h"
#include "engine/controls/Selectable.h"
#include "engine/core/DynamicTypeName.h"
#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/HitTest.h"
#include "gamedata/GameDatabase.h"
#include "tools/chapters/Chapter.h"
#include "ui/AnimatedScreen.h"

namespace {

// A place in the game, how to get there from the garage, and the text by which to tell that one
// has arrived.
struct Place {
    const char* name;
    const char* sign;  // what stands there; none: the street is seen
    std::function<void(TestPlayer& player)> enter;
    bool isLeftByLinks = false;  // as the map is
};

// Enters places afresh and disturbs them with links or double taps, while a log sink remembers the
// first unexpected error. Heed turns that error into a failure after each attempt, so that it is
// reported with what caused it. Double screens are only counted, and Count fails for them at the
// end.
class Anywhere {
public:
    Anywhere(TestPlayer& player, std::string folder) : _player(player), _folder(std::move(folder)) {
        player.Read("PLAY");
    }
    // The sink holds this, so it must go before the object does.
    ~Anywhere() { Log::RemoveSink(_sink); }

    // From the garage.
    static std::vector<Place> Places() {
        // Wraps a navigation request into a way of entering that presses PLAY and then travels.
        const auto travel = [](QvrNavigationRequestRef there) {
            return [there](TestPlayer& player) { Travel(player, "PLAY", there); };
        };
        const auto slipway = GameDatabase::Lookup<CarDealerDefinition>("dealer_slipway");
        const auto brinehook = GameDatabase::Lookup<DistrictDefinition>("brinehook");
        return {
            {"garage", "Change car", [](auto&) {}},
            {"strip", "In use", [](auto& player) { player.Tap("Change car"); }},
            {"photo", "Names off", [](auto& player) { player.TapButton("Photo"); }},
            {"map", "Today", [](auto& player) { player.Tap("PLAY"); }, true},
            {"workshop", "Unlock all items", [](auto& player) { player.Tap("Customise"); }},
            {"paint", "Metallic",
             [](auto& player) {
                 player.Tap("Customise");
                 player.Tap("Paint");
                 player.Tap("Body paint");
             }},
            {"dealer", "SEE THE CARS", travel(std::make_shared<CarDealerNavReq>(slipway))},
            {"market", "RARE\nPARTS", travel(std::make_shared<BlackmarketNavReq>())},
            {"street", nullptr, travel(CruiseNavReq::InDistrict(brinehook))},
        };
    }

    // Starts from the garage each time, whatever the last attempt left open. That makes the
    // attempts independent of each other and of their order.
    void Enter(const Place& place) {
        // A link leads home from everywhere. Unfinished work is given up.
        Send("lobby-code/GULL-42");
        _player.WaitFor("question about the lobby", [&] {
            // The question about unfinished work may come before the one about the lobby, or not
            // at all, so it is answered while waiting.
            if (_player.Find("Unfinished work")) _player.Tap("Discard it");
            return _player.Find("Join lobby GULL-42?") != nullptr;
        });
        // Only the journey home was wanted, so the lobby itself is declined.
        _player.Tap("Cancel");
        _player.Tap("DONE");
        _player.Read("Change car");
        _player.Live(60);
        place.enter(_player);
        LookFor(place);
        _player.Live(60);
    }

    void SendLinksTo(const Place& place) {
        struct Link {
            const char* address;
            const char* sight;  // what it leads to
            bool staysThere;    // closed, it leaves the place as it was
        };
        static constexpr Link links[]{{"mailbox", "MAIL", true},  {"news-feed/0", "NEWS", true},
                                      {"p/nowhere", "OK", true},  {"district/vesperfell", "0 of 2 keys", true},
                                      {"b/nowhere", "OK", false}, {"car/obelant", "OBELANT", false}};
        for (const auto& link : links) {
            Enter(place);
            Send(link.address);
            _player.Read(link.sight);
            _player.Live(90);
            // The part before the slash, as a file name can't hold one: "news-feed/0" gives
            // "news-feed". Without a slash find returns npos, and the whole of "mailbox" is kept.
            const auto kind = std::string_view(link.address).substr(0, std::string_view(link.address).find('/'));
            _player.TakePicture(fmt::format("{}/link_{}_{}.png", _folder, place.name, kind));
            _player.PressKey(SDL_SCANCODE_ESCAPE);
            _player.Live(90);
            // Closing the link's screen must show the place again, except where the link leads
            // elsewhere or, as with the map, the place itself is left.
            if (link.staysThere && !place.isLeftByLinks) LookFor(place);
            Heed(fmt::format("{} in the {}", link.address, place.name));
        }
    }

    // One after the other, each as often as there are new ones.
    void TapTwiceIn(const Place& place) {
        // Names that have had their turn. The set outlives each visit, so the loop ends once a
        // fresh visit offers no new name.
        std::set<std::string> tapped;
        while (true) {
            // The last taps may have led anywhere, so the place is entered again before the next
            // control is sought.
            Enter(place);
            const auto* control = Next(tapped);
            if (!control) return;
            // Copied, as the control may be destroyed by what its taps set off.
            const std::string name = control->Owner().Name();
            fmt::print("{}: {}\n", place.name, name);
            const Vec2 at = TestPlayer::MiddleOf(control->Owner());
            // Both taps go to the same spot with no wait between them, so the second comes before
            // the first has had time to change the screen.
            _player.PressMouse(at, true), _player.PressMouse(at, false);
            _player.PressMouse(at, true), _player.PressMouse(at, false);
            _player.Live(90);
            // Holds the type names of the screens found. A name that can't be inserted belongs to
            // a second screen of the same type.
            std::set<std::string> screens;
            for (const auto* screen : Scenes::FindAll<AnimatedScreen>())
                if (screen->Owner().GetComponent<Canvas>() &&  // icons come and go in the same way
                    !screens.insert(DynamicTypeNameOf(*screen)).second)
                    fmt::print("{} tapped twice in the {} opens two of {}\n", name, place.name,
                               DynamicTypeNameOf(*screen)),
                        ++_faults;
            Heed(fmt::format("two taps on {} in the {}", name, place.name));
        }
    }
    // Called after all places, so that every double screen has been printed before the chapter
    // fails.
    void Count() const {
        if (_faults > 0) throw TestPlayer::GaveUp(fmt::format("{} buttons open two screens", _faults));
    }

private:
    void LookFor(const Place& place) { place.sign ? _player.Read(place.sign) : WaitForStreet(_player); }
    static void Send(const std::string& address) {
        InboundLinkManager::TryHandleInboundLink("play-qvr://duskline/" + address);
    }
    // Finds a control that a tap would really reach: it is interactable, and the topmost thing at
    // its middle is the control or lies within it. The name is inserted last, so one that is
    // covered now isn't used up and can still have its turn on a later visit. Controls of the same
    // name count as one.
    static const Selectable* Next(std::set<std::string>& tapped) {
        for (const auto* control : Scenes::FindAll<Selectable>()) {
            const auto* hit =
                control->IsInteractable() ? HitTest::Topmost(TestPlayer::MiddleOf(control->Owner())) : nullptr;
            if (hit && hit->IsChildOf(control->Owner()) && tapped.insert(control->Owner().Name()).second)
                return control;
        }
        return nullptr;
    }
    void Heed(const std::string& when) {
        // The log may be written from other threads, so the error is read under the same lock that
        // guards its writing.
        const std::scoped_lock lock(_mutex);
        if (!_error.empty()) throw TestPlayer::GaveUp(when + ": " + _error);
    }

    TestPlayer& _player;
    const std::string _folder;
    int _faults = 0;
    std::mutex _mutex;
    std::string _error;
    // Declared last, because the sink may be called as soon as it is added and needs the mutex and
    // the error text to exist.
    const int _sink = Log::AddSink([this](const LogEntry& entry) {
        // Messages with these words are expected here, whatever their level, and fail nothing.
        for (const char* expected : {"realtime", "no such share"})
            if (entry.message.contains(expected)) return;
        if (entry.level < LogLevel::Error) return;
        const std::scoped_lock lock(_mutex);
        // Only the first error is kept, since later ones often follow from it.
        if (_error.empty()) _error = entry.message;
    });
};

// PLACE in the environment names one; otherwise it is all of them.
void ForEachPlace(const std::function<void(const Place& place)>& visit) {
    const char* wanted = std::getenv("PLACE");
    // The name must match exactly, as in PLACE=map. With a name that isn't in the list, nothing is
    // visited.
    for (const auto& place : Anywhere::Places())
        if (!wanted || std::string_view(wanted) == place.name) visit(place);
}

// Sends every link to each place in turn and stops at the first one that fails.
const Chapter Links("linksanywhere", [](TestPlayer& player, const std::string& folder) {
    Anywhere anywhere(player, folder);
    ForEachPlace([&](const auto& place) { anywhere.SendLinksTo(place); });
});

const Chapter TwoTaps("twotaps", [](TestPlayer& player, const std::string& folder) {
    Anywhere anywhere(player, folder);
    ForEachPlace([&](const auto& place) { anywhere.TapTwiceIn(place); });
    // Comes after the last place, as double screens don't stop the round.
    anywhere.Count();
});

}  // namespace
