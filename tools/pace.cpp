// Does the game keep its pace? Computed players play twenty hours each at a real server whose clock follows them: an
// hour a day, seven wins of ten. When they get somewhere, and what they have by then, must be near what the game is
// made for: within a third.
//   --packs FOLDER   the cooked content
//   --players N      medians of so many; a single one may differ by a third
#include <filesystem>

#include "SetUp.h"
#include "engine/math/Random.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/items/CarItems.h"
#include "localserver/LocalServer.h"
#include "localserver/storage/ContentPacks.h"
#include "localserver/tests/ServerPlayer.h"
#include "model/CarPurchase.h"
#include "model/ContractOffer.h"
#include "model/OwnedItems.h"

using namespace std::chrono_literals;

namespace {

std::atomic<DateTime> Now = DateTime(std::chrono::sys_days(std::chrono::year(2030) / 1 / 1) + 18h);

// Minutes of play until something is reached for the first time.
struct Moments {
    double part = Never, district = Never, secondCar = Never, clubCar = Never, crownCar = Never;
    static constexpr double Never = 1e9;
};

struct Standing {
    double cars = 0, level = 0, items = 0;
    double earned = 0;  // cash, and what the cars have cost: cash alone depends on how long ago the last one was bought
};

// Drives first what was signed first, fits what is earned, buys the cheapest car that can be had and drives the newest.
class ComputedPlayer {
public:
    ComputedPlayer(const std::string& uri, int number) : _player(Register(uri, number)) {
        BuyCars();
        Sign(Operations::StartRegularContract(Car(), NextItem(_player.Car())));
        Sign();
    }

    Standing PlayUntil(TimeSpan played) {
        while (_played < played) {
            if (!Drive()) Spend(30s);  // until a race pass is there
        }
        Standing standing;
        for (const auto& car : _player.data->Cars()) {
            ++standing.cars;
            standing.earned += car->CarDefinition->CostRegular().AmountOf(GameDatabase::First<CurrencyTypes>().Cash);
            standing.level = std::max(standing.level, car->LevelInfo().LevelIndex() + 1.0);
            standing.items += double(car->EarnedDefinitions().size());
        }
        standing.earned += _player.Has("cur_cash");
        return standing;
    }

    Moments reached;

private:
    static ServerPlayer Register(const std::string& uri, int number) {
        ServerGame game(uri);
        game.transport->SetPlayerAuthorization(
            game.Ask(Operations::RegisterAsGuest({fmt::format("Computed_{}", number), Language::English})).Token);
        return ServerPlayer(std::move(game));
    }
    Ref<CarDefinition> Car() const { return _player.Model(); }

    // An hour of play, then it is the next evening.
    void Spend(TimeSpan time) {
        const auto evening = [this] { return _played / TimeSpan(1h); };
        const auto before = evening();
        _played += time;
        Now = Now.load() + time + (evening() > before ? 23h : 0h);
        if (evening() > before) _player.Ask(Operations::RefreshDailyMissions());
        if (_player.Has("cur_pass") < GameDatabase::First<MetagameData>().RacePassCapacity)
            _player.Ask(Operations::RefreshRacePasses());
    }

    void Reach(double Moments::* moment) { reached.*moment = std::min(reached.*moment, TotalSeconds(_played) / 60); }

    bool Drive() {
        for (const auto& car : _player.data->Cars())
            for (const auto& contract : car->ContractsInfo().Contracts()) {
                for (const auto& race : contract->Races())
                    if (!race->Completed() && _player.data->Wallet().CanAfford(race->EntryCost()))
                        return DriveRace(*car, *contract, *race), true;
                for (const auto& challenge : contract->Challenges())
                    if (!challenge->Completed()) return DriveChallenge(*car, *contract, *challenge), true;
            }
        return false;
    }
    static bool Wins() { return Random::Below(10) < 7; }

    void DriveRace(const ::Car& car, const Contract& contract, const ContractRace& race) {
        const auto definition = race.RaceDefinition;
        const auto id = contract.Id;
        _player.Ask(Operations::PurchaseContractRaceEntryCode(Car(), id, definition));
        Spend(2min);
        _player.Ask(Operations::ReportContractRaceResult(Car(), id, definition, {race.EntryCode(), Wins()}));
        AfterDrive(car, contract);
    }
    void DriveChallenge(const ::Car& car, const Contract& contract, const ContractChallenge& challenge) {
        Spend(1min);
        _player.Ask(
            Operations::ReportContractChallengeResult(Car(), contract.Id, challenge.ChallengeDefinition, {Wins()}));
        AfterDrive(car, contract);
    }

    void AfterDrive(const ::Car& car, const Contract& contract) {
        const auto count = [](const char* id, int times) {
            return TrackableProgress{GameDatabase::Lookup<TrackableDefinition>(id), times};
        };
        _player.Ask(Operations::ReportTrackablesProgress(
            {{count("trk_drift_performed", 4), count("trk_big_drift_performed", 1),
              count("trk_high_speed_performed", 2), count("trk_jump_performed", 1)}}));
        const auto id = contract.Id;
        if (contract.State() == ContractState::Failed)
            _player.Ask(Operations::ClearContract(car.CarDefinition, id));
        else if (contract.State() == ContractState::ReadyToCollect) {
            _player.Ask(Operations::CollectContract(car.CarDefinition, id));
            _player.Ask(Operations::ClearContract(car.CarDefinition, id));
            Spend(30s);
            Reach(&Moments::part);
            Fit(car);
            Unlock(car);
            CollectRest();
            BuyCars();
        }
        Sign();
    }

    // What the car has earned since the last time.
    void Fit(const ::Car& car) {
        auto& fitted = _fitted[car.CarDefinition->GetId()];
        const auto& earned = car.EarnedDefinitions();
        if (fitted == earned.size()) return;
        const OwnedItems::Items fresh(earned.begin() + std::ptrdiff_t(fitted), earned.end());
        fitted = earned.size();
        _player.FailureOf(
            Operations::UpdateCarBuild(car.CarDefinition, {OwnedItems::ApplyEarnablesToCarBuild(car.Build(), fresh)}));
    }

    void Unlock(const ::Car& car) {
        for (const auto& state : car.DistrictAccessStates())
            if (state->IsReadyToUnlock()) {
                _player.Ask(Operations::UnlockDistrict(car.CarDefinition, state->DistrictDefinition));
                Reach(&Moments::district);
            }
    }

    void CollectRest() {
        for (const auto& milestone : _player.data->Milestones())
            while (milestone->IsReadyToLevelUp())
                _player.Ask(Operations::CollectMilestone(milestone->MilestoneDefinition));
        for (const auto& mission : std::vector(_player.data->DailyMissions().Missions()))
            if (mission->Completed() && !mission->Collected())
                _player.Ask(Operations::CollectMission(mission->MissionDefinition));
        if (_player.data->Cars().size() + _mails > 8) return;
        for (const auto& mail : _player.Ask(Operations::GetAllMail()).Mails)
            if (mail.RewardsAwaitingCollection) ++_mails, _player.Ask(Operations::CollectMailRewards(mail.Id));
    }

    void BuyCars() {
        while (true) {
            Ref<CarDefinition> cheapest;
            const auto cash = GameDatabase::First<CurrencyTypes>().Cash;
            const auto price = [&](const auto& car) { return car->Cost(Now).AmountOf(cash); };
            for (const auto& car : GameDatabase::GetAllElementsNonAlloc<CarDefinition>())
                if (!CarPurchase::WhyNot(*car, *_player.data, Now) && (!cheapest || price(car) < price(cheapest)))
                    cheapest = car;
            if (!cheapest) return;
            _player.Ask(Operations::PurchaseCar(cheapest, {}));
            _player.Ask(Operations::SetCarAsActive(cheapest));
            if (_player.data->Cars().size() == 2) Reach(&Moments::secondCar);
            if (cheapest->TierDefinition->GetId() == "tier_club") Reach(&Moments::clubCar);
            if (cheapest->TierDefinition->GetId() == "tier_crown") Reach(&Moments::crownCar);
        }
    }

    // Upgrades first. None where the car has all that its level offers.
    static Ref<CarEarnableDefinition> NextItem(const ::Car& car) {
        Ref<CarEarnableDefinition> next;
        for (const auto& [item, level, blueprint] :
             CarItems::GetContractItemsForLevelIndexRange(*car.CarDefinition, 0, car.LevelInfo().LevelIndex() + 1)) {
            const auto offer = ContractOffer::For(car, item);
            if (offer->IsEarned || offer->IsRunning) continue;
            if (dynamic_cast<const UpgradeDefinition*>(item.Get())) return item;
            if (!next) next = item;
        }
        return next;
    }

    bool Sign(ServerCall<GameDataUpdateResponse> call) { return _player.FailureOf(std::move(call)).empty(); }

    // Fills the slots of the newest car that is offered anything.
    void Sign() {
        const auto most = std::size_t(GameDatabase::First<MetagameData>().ContractsData.MaxContracts);
        const auto& cars = _player.data->Cars();
        for (auto car = cars.rbegin(); car != cars.rend(); ++car) {
            const auto& running = (*car)->ContractsInfo().Contracts();
            while (running.size() < most && SignNext(**car)) {
            }
            if (!running.empty()) return;
        }
    }
    bool SignNext(const ::Car& car) {
        const auto definition = car.CarDefinition;
        const auto& currencies = GameDatabase::First<CurrencyTypes>();
        const auto signFor = [&](const Ref<CurrencyDefinition>& currency) {
            const auto offer = ContractOffer::For(car, currency, _player.data->Wallet());
            return !offer->WhyNot(car, _player.data->Wallet()) &&
                   Sign(Operations::StartCurrencyContract(definition, currency));
        };
        if (_player.Has("cur_pass") == 0 && signFor(currencies.RacePasses)) return true;
        if (!_player.data->Wallet().CanAfford(car.ContractsInfo().CurrentContractActivationCost()))
            return signFor(currencies.ContractTokens);
        for (const auto& district : GameDatabase::GetAllElementsNonAlloc<DistrictDefinition>())
            for (const auto& key : district->KeyContracts) {
                const auto offer = ContractOffer::For(car, district, key.KeyId);
                if (!offer->WhyNot(car, _player.data->Wallet()))
                    return Sign(Operations::StartDistrictKeyContract(definition, district, key.KeyId));
            }
        const bool hasAllCars =
            _player.data->Cars().size() == GameDatabase::GetAllElementsNonAlloc<CarDefinition>().size();
        if (!hasAllCars && signFor(currencies.Cash)) return true;
        const auto item = NextItem(car);
        return item && Sign(Operations::StartRegularContract(definition, item));
    }

    ServerPlayer _player;
    TimeSpan _played{0};
    std::map<std::string, std::size_t> _fitted;
    std::size_t _mails = 0;
};

constexpr Moments MadeForMoments{5, 40, 47, 2.8 * 60, 12.5 * 60};
constexpr std::pair<int, Standing> MadeForStandings[] = {
    {1, {2, 4, 11, 69'000}}, {5, {3, 7, 48, 206'000}}, {20, {5, 10, 166, 591'000}}};

bool KeepsPace = true;

template<class T>
void Compare(std::vector<T> all, const T& madeFor, std::initializer_list<std::pair<const char*, double T::*>> values) {
    for (const auto& [name, value] : values) {
        std::ranges::sort(all, {}, value);
        const double median = all[all.size() / 2].*value, wanted = madeFor.*value;
        const bool isNear = std::abs(median - wanted) <= std::max(wanted / 3, 1.0);
        fmt::print("  {} {:.0f}, made for {:.0f}{}\n", name, median, wanted, isNear ? "" : "  <- too far");
        KeepsPace = KeepsPace && isNear;
    }
}

void Play(const std::string& uri, int players) {
    std::vector<Moments> moments;
    std::map<int, std::vector<Standing>> standings;
    for (int number = 0; number < players; ++number) {
        ComputedPlayer player(uri, number);
        for (const auto& [hours, madeFor] : MadeForStandings)
            standings[hours].push_back(player.PlayUntil(std::chrono::hours(hours)));
        moments.push_back(player.reached);
    }
    fmt::print("Minutes of play until\n");
    Compare(moments, MadeForMoments,
            {{"the first part", &Moments::part},
             {"the second district", &Moments::district},
             {"the second car", &Moments::secondCar},
             {"the first Club car", &Moments::clubCar},
             {"the first Crown car", &Moments::crownCar}});
    for (const auto& [hours, madeFor] : MadeForStandings) {
        fmt::print("After {} h\n", hours);
        Compare(standings[hours], madeFor,
                {{"cars", &Standing::cars},
                 {"highest level", &Standing::level},
                 {"items", &Standing::items},
                 {"cash earned", &Standing::earned}});
    }
}

}  // namespace

int main(int count, char** words) {
    std::string packs = "build/packs";
    int players = 25;
    for (int i = 1; i + 1 < count; i += 2) {
        if (words[i] == std::string("--packs")) packs = words[i + 1];
        if (words[i] == std::string("--players")) players = std::stoi(words[i + 1]);
    }
    const auto data = (std::filesystem::temp_directory_path() / fmt::format("pace-{}", getpid())).string();
    try {
        App::Start(&SetUpModel);
        const ContentPacks content(packs);
        const GameDatabase::OfThisThread definitions(content.Definitions());
        const LocalServer server({.dataFolder = data, .packFolder = packs, .clock = [] { return Now.load(); }});
        Play(server.Uri(), players);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        KeepsPace = false;
    }
    App::Stop();
    std::filesystem::remove_all(data);
    return KeepsPace ? 0 : 1;
}
