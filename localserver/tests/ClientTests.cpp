// The game's whole client at the real server, as players have it.
#include "app/GameplaySettings.h"
#include "app/QvrLocalizationController.h"
#include "backend/GameRun.h"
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

}  // namespace
