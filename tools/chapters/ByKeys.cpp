// From the first screen to a bought part, a race, a shared photo and back to the desktop, without a finger or a mouse.
#include "app/navigation/IWorldMap.h"
#include "cameras/PhotoModeCameraSystem.h"
#include "engine/controls/Focus.h"
#include "engine/frame/App.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Clipboard.h"
#include "flows/QuickSettingsScreen.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/currency/Currency.h"
#include "garage/home/GarageHomeScreen.h"
#include "hud/RaceHudScreen.h"
#include "hud/RaceScreens.h"
#include "shell/InstructionalPanelsScreen.h"
#include "start/loop/GameplayLoopProcess.h"
#include "tools/chapters/ActivityPlayer.h"
#include "tools/chapters/KeyPlayer.h"
#include "world/cameras/DrivingCamera.h"

namespace {

// A plain function, not a lambda, so that the waits below can take its address as their condition.
bool HasSettings() { return Scenes::FindFirst<QuickSettingsScreen>() != nullptr; }
bool IsInGarage() { return Scenes::FindFirst<GarageHomeScreen>() != nullptr; }

// The same evening serves both devices. _hasGamepad changes just how the name is entered, whether
// the handbrake is checked and how the pictures are called; the rest goes through KeyPlayer, which
// is told the device too.
class Evening {
public:
    Evening(TestPlayer& player, std::string folder, bool hasGamepad)
        : _player(player), _folder(std::move(folder)), _hasGamepad(hasGamepad), _keys(player, hasGamepad) {}

    // The order is fixed, since each step begins on the screen where the one before ends. BuyPart
    // and SharePhoto, for instance, both finish by reading PLAY in the garage, which is what
    // WaitForStreet then presses.
    void Play() {
        SignIn();
        BuyCar();
        WaitForGarage();
        BuyPart();
        SharePhoto();
        WaitForStreet();
        LookAround();
        Race();
        GoHome();
        Leave();
    }

private:
    // The device goes into the file name, so "name" becomes gamepad_name.png or keyboard_name.png,
    // and two runs into one folder do not overwrite each other.
    void Photograph(const char* what) {
        _player.TakePicture(_folder + (_hasGamepad ? "/gamepad_" : "/keyboard_") + what + ".png");
    }

    void SignIn() {
        _keys.GoOn("PLAY AS GUEST");
        _keys.GoOn("OK");
        _player.Read("Join in");
        _player.Live(60);
        // The gamepad branch writes no text. It makes eight moves one after the other, and the
        // name they leave has to pass the same check for a free one as the typed name does.
        if (_hasGamepad)
            for (const Vec2& way : {Vec2{0, 1}, {1, 0}, {0, 1}, {1, 0}, {0, -1}, {1, 0}, {0, 1}, {0, 1}})
                _keys.Move(way);
        else
            _keys.Write("Mio_7");
        Photograph("name");
        _player.Read("That one is free");
        _keys.Submit();
        _keys.GoOn("You found us. I'm Teska.");
        _keys.GoOn("This town sleeps at ten. We don't.");
        _keys.Choose("I know how to drive");
        _player.Read("Skip every lesson? Help stays one tap away.");
        _keys.Choose("I know how to drive");
    }

    void BuyCar() {
        _keys.GoOn("SEE THE CARS");
        _keys.GoOn("BUY");
        // Submit acts on whatever has the focus, so the question must be there first; the 60
        // frames after it give it time to take keys.
        _player.WaitFor("question to go on", [&] { return _player.IsAskedToGoOn(); });
        _player.Live(60);
        _keys.Submit();
    }

    void WaitForGarage() {
        _player.WaitFor("garage", &IsInGarage);
        _player.Read("PLAY");
    }

    // It is called from the garage, after the photo, and from the street, after the race. So it
    // first waits for either of the two and presses PLAY and CRUISE in the garage alone. This
    // member hides the free function of the same name, hence the leading colons in the call below.
    void WaitForStreet() {
        const auto isOnStreet = [] { return Scenes::FindFirst<GameplayCamera>() != nullptr; };
        _player.WaitFor("place", [&] { return IsInGarage() || isOnStreet(); });
        if (IsInGarage()) {
            _keys.GoOn("PLAY");
            _keys.GoOn("CRUISE");
        }
        ::WaitForStreet(_player);
        _player.Live(60);
    }

    // What has just come takes no keys yet.
    void OpenMap() {
        int frames = 0;
        // The condition doubles as the key press. It presses at poll 0, 120, 240 and so on, so a
        // press that came too early is made up for by the next. IsOpen is asked first, so that no
        // press reaches a map that is already open.
        _player.WaitFor("map", [&] {
            if (IWorldMap::Instance->IsOpen()) return true;
            if (frames++ % 120 == 0) _keys.OpenMap();
            return false;
        });
    }

    void LookAround() {
        // On a gamepad the button for going back is also the handbrake at the wheel. Pressing it
        // there must leave the quick settings closed, which is looked at after 30 frames so that a
        // late screen is caught as well.
        if (_hasGamepad) {
            _keys.GoBack();
            _player.Live(30);
            if (HasSettings()) throw TestPlayer::GaveUp("The handbrake opens the quick settings");
        }
        _keys.OpenSettings();
        _player.WaitFor("quick settings", &HasSettings);
        _player.Live(60);
        Photograph("settings");
        // Without a finger or a mouse the focus is the sole way to a setting, so a screen that
        // opens without one fails the chapter.
        if (!Focus::IsShown()) throw TestPlayer::GaveUp("No key leads into the quick settings");
        _keys.GoBack();
        // The map is asked for only when the settings are gone, or its key could still go to them.
        _player.WaitFor("end of the quick settings", [] { return !HasSettings(); });
        OpenMap();
        _player.Live(60);
        _keys.Move({1, 0});
        KeyPlayer::ExpectGoodBeginning(_player);
        Photograph("map");
        _keys.GoBack();
        _player.WaitFor("end of the map", [] { return !IWorldMap::Instance->IsOpen(); });
    }

    // Begins and ends on the street. KeyPlayer works the menus and ActivityPlayer does the
    // driving, both on the same player.
    void Race() {
        ActivityPlayer driver(_player, _folder);
        driver.TravelTo("race_tidewall_dash");
        _keys.GoOn("PLAY");
        _player.WaitFor("help", [] { return Scenes::FindFirst<InstructionalPanelsScreen>() != nullptr; });
        _player.Live(60);
        _keys.GoBack();
        // The help lies over the start of the race and has to be left first, or START cannot be
        // reached.
        _keys.GoOn("START");
        _player.WaitFor("race", [] { return Scenes::FindFirst<RaceHudScreen>() != nullptr; });
        driver.Drive<RacingDriver>("finish", [] { return Scenes::FindFirst<RaceFinishedScreen>() != nullptr; });
        _keys.GoOn("CONTINUE");
        // Two screens in a row offer CONTINUE. The pause lets the first one go, so that the second
        // press does not land on it again.
        _player.Live(60);
        _keys.GoOn("CONTINUE");
        WaitForStreet();
    }

    // Choosing a place leads to its way there.
    void GoHome() {
        OpenMap();
        _keys.ChooseButton("Garage");
        _player.Live(60);
        KeyPlayer::ExpectGoodBeginning(_player);
        _keys.Submit();
        _player.WaitFor("garage", &IsInGarage);
        _player.Read("PLAY");
    }

    void SharePhoto() {
        _keys.ChooseButton("Photo");
        _keys.ChooseButton("Shutter");
        _player.Read("Save picture");
        // Emptied first, so that text found there afterwards can only have come from this share
        // and not from an earlier one.
        Clipboard::SetText("");
        _keys.Choose("SHARE BUILD");
        _player.WaitFor("link", [] { return !Clipboard::Text().empty(); });
        _player.Live(180);
        // Two views lie between the shared link and the garage. The comma keeps the pause inside
        // the loop, so each press is followed by 90 frames before the next.
        for (int views = 0; views < 2; ++views) _keys.GoBack(), _player.Live(90);
        _player.Read("PLAY");
    }

    // As many good evenings of driving would.
    void Earn() {
        // Needs a running GameplayLoopProcess, whose server client makes the grant. The result is
        // asked for only once the wait has seen it done.
        auto& client = Scenes::FindFirst<GameplayLoopProcess>()->GameServerClient();
        const auto earned = client.DebugGiveCurrency(GameDatabase::First<CurrencyTypes>().Credits->CreateBundle(500));
        _player.WaitFor("money", [&] { return earned.IsDone(); });
        earned.Result();
    }

    // The money comes first, as both the unlocking and the check-out below are paid for. It starts
    // and ends at the garage's home view.
    void BuyPart() {
        Earn();
        _keys.Choose("Customise");
        _keys.Choose("Unlock all items");
        _keys.GoOn("BUY");
        _keys.GoOn("CONTINUE");
        _keys.Choose("Mods");
        _keys.Choose("Rear bumper");  // behind the car
        _player.Live(60);
        _keys.GoBack();
        _keys.Choose("Bonnet");
        _keys.Choose("Vented Bonnet");
        Photograph("part");
        _keys.Choose("INSTALL");
        _player.Read("Front bumper");
        // The label counts what is in the basket. The rear bumper was only looked at and left
        // again, so the bonnet is the single change; a second installed part would give another
        // label and this line would not find it.
        _keys.Choose("1 change");
        _keys.GoOn("CHECK OUT");
        _player.Read("PLAY");
    }

    void Leave() {
        _player.Read("PLAY");
        _player.Live(60);
        _keys.GoBack();
        _keys.Choose("Quit");
        // The chapter is over when the app itself says that it is quitting, not when the button
        // has been pressed.
        _player.WaitFor("desktop", [] { return App::IsQuitting(); });
    }

    TestPlayer& _player;
    const std::string _folder;
    const bool _hasGamepad;
    KeyPlayer _keys;
};

// Constructing it enters the chapter into Chapter::All() before main runs. That map keeps the
// first entry of a name, so a second chapter called "gamepad" would be dropped without a word.
const Chapter Gamepad("gamepad",
                      [](TestPlayer& player, const std::string& folder) { Evening(player, folder, true).Play(); });
const Chapter Keyboard("keyboard",
                       [](TestPlayer& player, const std::string& folder) { Evening(player, folder, false).Play(); });

}  // namespace
