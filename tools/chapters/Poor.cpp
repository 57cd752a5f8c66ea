// Empty purses, by keys alone: whatever is pressed ends in a sentence that says what is missing, and buys nothing.
#include "app/navigation/DistrictNavReqs.h"
#include "engine/controls/Focus.h"
#include "engine/controls/Selectable.h"
#include "engine/scene/Scenes.h"
#include "gamedata/GameDatabase.h"
#include "start/loop/GameplayLoopProcess.h"
#include "store/PurchaseDisplays.h"
#include "tools/chapters/ActivityPlayer.h"
#include "tools/chapters/KeyPlayer.h"

namespace {

using Way = std::vector<const char*>;  // what is chosen, one after the other
using Currency = Ref<CurrencyDefinition> CurrencyTypes::*;

class PoorPlayer {
public:
    PoorPlayer(TestPlayer& player, std::string folder)
        : _player(player), _folder(std::move(folder)), _keys(player, false) {}

    void Play() {
        WaitForStreet(_player);
        TryToRace();
        Travel(_player, nullptr, std::make_shared<GarageNavReq>());
        const Currency credits = &CurrencyTypes::Credits, cash = &CurrencyTypes::Cash;
        TryAll("Change car", {
                                 {{"Customise", "Unlock all items", "BUY"}, credits},
                                 {{"Browse contracts", "Parts contract", "START"}, &CurrencyTypes::ContractTokens},
                                 {{"#Settings", "Account", "OK", "Change name"}, credits},
                             });
        TryTheStore();
        TryAt(std::make_shared<CarDealerNavReq>(GameDatabase::Lookup<CarDealerDefinition>("dealer_slipway")),
              "SEE THE CARS", {{{"SEE THE CARS", "@Rasuno", "BUY"}, cash}});
        TryAt(std::make_shared<BlackmarketNavReq>(), "Packs", {{{"RARE\nPARTS", "@Full Ring", "BUY"}, credits}});
        TryToCheckOut();
    }

private:
    struct Purchase {
        Way way;
        Currency missing;
    };

    GameServerClient& Client() const { return Scenes::FindFirst<GameplayLoopProcess>()->GameServerClient(); }
    void Await(const char* what, const Task<>& call) const {
        _player.WaitFor(what, [&] { return call.IsDone(); });
        call.Result();
    }
    void EmptyThePurse() const {
        Await("empty purse", Client().DebugGiveCurrency(Client().GameData().Wallet().CurrencyBundle() * -1));
    }

    // "#Settings" is a button with a picture, "@Rasuno" is tapped: there the arrows change the choice themselves.
    void Follow(const Way& way) {
        for (const std::string each : way) {
            if (each.starts_with('#'))
                _keys.ChooseButton(each.substr(1));
            else if (each.starts_with('@'))
                _player.Tap(each.substr(1));
            else
                _keys.Choose(each);
        }
    }
    // The sentence, the store at what is missing, and the way back.
    void ExpectSentence(const Ref<CurrencyDefinition>& missing) {
        _player.Read(TextOf(missing->InsufficientFundsMessage));
        _player.Live(60);
        _player.TakePicture(fmt::format("{}/poor_{}.png", _folder, ++_sentences));
        _keys.GoOn("OK");
        _player.WaitFor("the store", [] { return !Scenes::FindAll<SingleCurrencyRegularPurchaseDisplay>().empty(); });
        _player.Live(90);
        KeyPlayer::ExpectGoodBeginning(_player);
        const auto* begun = Focus::Selected();
        const auto* card = begun ? begun->Owner().GetInParents<SingleCurrencyRegularPurchaseDisplay>() : nullptr;
        if (!card || card->Purchase()->Currency != missing)
            throw TestPlayer::GaveUp("In the store the keys do not begin at " + TextOf(missing->NamePlural));
        _keys.GoBack();
        _player.WaitFor("end of the store",
                        [] { return Scenes::FindAll<SingleCurrencyRegularPurchaseDisplay>().empty(); });
    }
    void GoBackTo(const char* home) {
        for (int steps = 0; steps < 8; ++steps) {
            _player.Live(90);
            if (_player.Find(home)) return;
            _keys.GoBack();
        }
        throw TestPlayer::GaveUp(fmt::format("The back key does not lead to {}", home));
    }

    void TryAll(const char* home, const std::vector<Purchase>& purchases) {
        for (const auto& [way, missing] : purchases) {
            _player.Read(home);
            EmptyThePurse();
            Follow(way);
            ExpectSentence(GameDatabase::First<CurrencyTypes>().*missing);
            GoBackTo(home);
        }
    }
    void TryAt(const QvrNavigationRequestRef& way, const char* home, const std::vector<Purchase>& purchases) {
        Travel(_player, "PLAY", way);
        TryAll(home, purchases);
        Travel(_player, "Leave", std::make_shared<GarageNavReq>());
        _player.Read("Change car");
    }

    void TryTheStore() {
        EmptyThePurse();
        for (const auto& purchase : GameDatabase::GetAllElements<SingleCurrencyRegularPurchase>()) {
            _keys.ChooseButton("Store");
            _keys.ChooseControl(purchase->GetId(), [&](const Selectable& control) {
                const auto* card = control.Owner().GetInParents<SingleCurrencyRegularPurchaseDisplay>();
                return card && card->Purchase() == purchase;
            });
            ExpectSentence(purchase->CostCurrency);
        }
    }

    // The last one: the car has all parts then.
    void TryToCheckOut() {
        Await("parts", Client().DebugGiveAllCarItems(Client().GameData().ActiveCar()->CarDefinition));
        EmptyThePurse();
        Follow({"Customise", "Mods", "Bonnet", "Vented Bonnet", "INSTALL", "1 change", "CHECK OUT"});
        ExpectSentence(GameDatabase::First<CurrencyTypes>().Cash);
        Follow({"Discard changes", "OK"});
        _player.Read("Change car");
    }

    // Passes come back by themselves: that is explained in place of a sentence.
    void TryToRace() {
        ActivityPlayer driver(_player, _folder);
        driver.TravelTo("race_tidewall_dash");
        EmptyThePurse();
        _keys.GoOn("PLAY");
        _player.Read("OUT OF RACE PASSES");
        _player.Live(60);
        _player.TakePicture(_folder + "/poor_race.png");
        _keys.GoBack();
        WaitForStreet(_player);
    }

    TestPlayer& _player;
    const std::string _folder;
    KeyPlayer _keys;
    int _sentences = 0;
};

const Chapter Poor("poor", [](TestPlayer& player, const std::string& folder) { PoorPlayer(player, folder).Play(); });

}  // namespace
