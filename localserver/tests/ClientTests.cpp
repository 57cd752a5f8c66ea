// The game's whole client at the real server, as players have it.
#include <sys/resource.h>

#include <csignal>

#include "app/GameplaySettings.h"
#include "app/QvrLocalizationController.h"
#include "backend/GameRun.h"
#include "cars/replay/CarReplay.h"
#include "engine/services/Folders.h"
#include "gamedata/tests/TestDatabase.h"
#include "localserver/tests/ServerFixture.h"

namespace {

class ClientAtServer : public ServerFixture {
protected:
    ClientAtServer() {
        std::filesystem::create_directories(_storage + "/cache");
        Folders::Set(_storage, _storage + "/cache", _storage);
        GameplaySettings::Setup(LocalJsonStorage(_storage));
        Start();
    }
    ~ClientAtServer() override {
        _run.reset();
        GameplaySettings::Forget();
        QvrLocalizationController::Forget();
        std::filesystem::remove_all(_storage);
    }
    GameServerClient& Play() {
        _run.emplace(CancelToken{});
        return _run->Connect(MakeOwned<RemoteGameServerTransport>(server->Uri()), LocalJsonStorage(_storage));
    }
    template<class T>
    T Wait(const Task<T>& task) {
        for (int frames = 0; !task.IsDone(); ++frames) {
            if (frames == 50'000) throw std::runtime_error("What the test waits for does not come");
            App::Pump();
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        return task.Result();
    }

private:
    const std::string _storage = Folder() + "-game";
    const LogLines _log;
    std::optional<GameRun> _run;
};

// Players read why, and nothing of theirs changes.
TEST_F(ClientAtServer, AFullDiskIsTold) {
    auto& client = Play();
    Wait(client.RegisterAsGuest("Mio_7"));
    Wait(client.StartSession());
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    const auto ignored = std::signal(SIGXFSZ, SIG_IGN);
    const rlimit none{0, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &none);
    const auto change = client.UpdateLanguage(Language::German);
    EXPECT_THROW(Wait(change), QvrRestApiException);
    setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, ignored);
    EXPECT_EQ(MessageOf(change.Failure()), "The disk is full, so that was not saved. Make some room and try again.");
    Wait(client.UpdateLanguage(Language::German));
    EXPECT_EQ(client.Account().Language(), Language::German);
}

TEST_F(ClientAtServer, AGuestComesBackToTheSameAccount) {
    auto& first = Play();
    Wait(first.RegisterAsGuest("Mio_7"));
    Wait(first.StartSession());
    const auto id = first.Account().Id;
    EXPECT_TRUE(first.GameData().Wallet().CanAfford(GameDatabase::First<MetagameData>().StartingCurrency));

    auto& second = Play();
    ASSERT_TRUE(second.HasLoginToken());
    EXPECT_TRUE(Wait(second.ValidateLoginToken()));
    second.RestoreAuthorization();
    Wait(second.StartSession());
    EXPECT_EQ(second.Account().Id, id);
    Wait(second.UpdateLanguage(Language::French));
    EXPECT_EQ(second.Account().Language(), Language::French);

    Wait(second.LogoutAll());
    EXPECT_FALSE(Play().HasLoginToken());
}

TEST_F(ClientAtServer, ARefusalChangesNothing) {
    auto& client = Play();
    Wait(client.RegisterAsGuest("Mio"));
    EXPECT_THROW(Wait(client.RegisterAsGuest("mio")), QvrRestApiException);
    EXPECT_EQ(Wait(client.ValidateUsername("Tess")), UsernameValidationResult::Valid);
    Wait(client.StartSession());  // the login is still the first one
    EXPECT_EQ(client.Account().Username(), "Mio");
}

// From the first car to the first part on it, and what lies on the way.
TEST_F(ClientAtServer, TheFirstContractIsDrivenAndItsPartFitted) {
    auto& client = Play();
    Wait(client.RegisterAsGuest("Mio"));
    Wait(client.StartSession());
    EXPECT_TRUE(Wait(client.GetRealtimeAccess()).Enabled);
    const auto model = Find<CarDefinition>("nibbet");
    const auto car = Wait(client.PurchaseCar(model, model->StockColorOptions[0]));
    Wait(client.SetCarAsActive(car));
    Wait(client.PurchaseCurrency(Find<SingleCurrencyRegularPurchase>("store_token_s")));
    const auto intake = Find<UpgradeDefinition>("tier_street_intake");
    const auto contract = Wait(client.StartRegularContract(car, intake.Get()));

    const Ref race = contract->Races()[0].get();
    Wait(client.PurchaseEntryCode(race));
    EXPECT_FALSE(Wait(client.FindOpponent(race)).OpponentFound);
    const auto drive = std::make_shared<CarReplay>();
    drive->FrameInputs.resize(60);
    drive->Keyframes.emplace_back();
    Pass(std::chrono::minutes(1));
    Wait(client.SubmitContractRaceReplay(race, drive, StartLinePosition::Left, 50, 50));
    EXPECT_FALSE(Wait(client.ReportContractRaceResult(race, true)).State.Changed());
    const Ref challenge = contract->Challenges()[0].get();
    Wait(client.RecordChallengeDefinitionAttempt(challenge->ChallengeDefinition, challenge->Target()));
    const auto result = Wait(client.ReportContractChallengeResult(challenge, true));
    EXPECT_EQ(result.State.After, ContractState::ReadyToCollect);
    Wait(client.CollectAndClearSafe(contract));
    EXPECT_TRUE(car->HasEarned(intake.Get()));
    Wait(client.MarkEarnableAsSeen(car, intake.Get()));

    auto build = car->Build();
    build.InstalledUpgradeDefinitions.push_back(intake);
    Wait(client.UpdateCarBuild(car, build));
    EXPECT_EQ(car->Build().InstalledUpgradeDefinitions.size(), 1u);
    Wait(client.ReportTrackablesProgress(Find<TrackableDefinition>("trk_jump_performed"), 5));
    Wait(client.CollectMilestone(&client.GameData().GetMilestone(Find<MilestoneDefinition>("ms_jumps"))));
    Wait(client.CompleteTutorialStep(Find<TutorialStepDefinition>("step_cruise")));
    EXPECT_EQ(Wait(client.RetrieveAllMail()).size(), 2u);
    EXPECT_FALSE(client.IsMaintenanceScheduledOrActive());
}

}  // namespace
