#include "races/RaceKind.h"

#include "flows/QuickSettingsScreen.h"
#include "hud/GameplayHudScreen.h"
#include "model/DistrictUtilities.h"
#include "model/RaceScore.h"

void RaceKind::Setup() {
    _playerRunner = MakeRunner(*Config.PlayerCar, nullptr);
    if (!Config.HasOpponent()) return;
    _opponentRunner = MakeRunner(*Config.OpponentCar, Config.Opponent.Replay);
    // Whoever was chosen as slow is no faster than that.
    constexpr std::chrono::seconds tolerance{1};
    const auto& race = Config.Opponent.RaceDefinition;
    if (race && RaceScore::TypeOf(*race) == ScoreType::Time)
        _opponentRunner->FinishesNoSooner = Config.Opponent.FinishLineCrossedAt - tolerance;
}

void RaceKind::CleanUp() {
    for (auto* runner : {&_playerRunner, &_opponentRunner}) {
        if (*runner) (*runner)->Dispose();
        runner->reset();
    }
}

Task<RaceResult> RaceKind::RunRace(CancelToken ct) {
    const auto race = CancelOnDisposeCts::Create(ct);
    co_await Drive(race.Token());
    co_return co_await RaceEndSequence(_playerRunner.get(), _opponentRunner.get(),
                                       RaceScore::TypeOf(*Config.ContractRace->RaceDefinition), EndCondition(),
                                       race.Token());
}

std::vector<RacePositionDisplayConfig> RaceKind::Standings() const {
    const auto place = [this](const RaceRunner& runner, const Account& account, bool isPlayer) {
        return WithScoreOf(runner,
                           RacePositionDisplayConfig::Visible(account.Username(), account.Flair(), [this, isPlayer] {
                               return IsPlayerFirst() == isPlayer ? 0 : 1;
                           }));
    };
    std::vector standings{place(*_playerRunner, Config.GameServerClient->Account(), true).WithYouBadge()};
    if (Config.HasOpponent())
        standings.push_back(place(*_opponentRunner, *Config.Opponent.Account, false).WithTheme(RacePositionTheme::Red));
    return standings;
}

Task<> RaceKind::Drive(CancelToken ct) {
    const auto& definition = Config.ContractRace->RaceDefinition;
    const auto driving = DisposeAtEnd(GameplayHudScreenBuilder::Create(Config.PlayerCar)
                                          .WithQuickSettingsButton()
                                          .WithDistrict(&DistrictUtilities::GetDistrictForActivity(*definition))
                                          .Instantiate());
    const auto course = ShowOnMinimap();
    const auto notifications = std::make_shared<RaceNotificationController>();
    const auto announcements = Announce(notifications);
    auto builder = RaceHudScreenBuilder::Create(definition, Config.PlayerCar);
    builder.WithContractColor(Color()).WithPositionDisplays(Standings()).WithNotificationController(notifications);
    Describe(builder);
    auto& hud = builder.Instantiate();
    const auto display = DisposeAtEnd(hud);

    const auto waits = CancelOnDisposeCts::Create(ct);
    const auto forfeit = hud.OnForfeit.Next(waits.Token());  // perhaps while the lights still count
    const auto settings = QuickSettingsScreen::ByBackKey(Config.PlayerCar, waits.Token());
    co_await Attach(CountdownScreen::Show(), ct);
    const auto warning = WarnOfEnd();
    _playerRunner->StartRace();
    if (_opponentRunner) _opponentRunner->StartRace();
    const auto finish = WaitUntil([this] { return _playerRunner->Finished(); }, waits.Token());
    co_await WhenAny(finish, forfeit);
    ThrowIfCancelled(ct);
    if (_playerRunner->Finished())
        PlayerHasFinished();  // whoever gives up in the same frame, too
    else
        _playerRunner->ForfeitRace();
}
