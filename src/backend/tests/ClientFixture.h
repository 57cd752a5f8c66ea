// The real client over a real connection: a small server on loopback answers what a test tells it to.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "backend/GameRun.h"
#include "backend/remote/RemoteGameServerTransport.h"
#include "engine/frame/App.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "engine/tests/TestServer.h"
#include "gamedata/tests/TestDatabase.h"

class ClientFixture : public testing::Test {
protected:
    static constexpr auto Definitions = R"({
        "CurrencyDefinition": { "pass": {}, "token": {}, "cash": {}, "credit": {} },
        "CurrencyTypes": { "c": { "RacePasses": "pass", "ContractTokens": "token", "Cash": "cash", "Credits": "credit" } },
        "MetagameData": { "m": { "RacePassCapacity": 10, "RacePassRegenerateMinutes": 30, "RaceEntryCost": { "pass": 1 } } },
        "LiveryData": { "l": { "MaxLiveryComplexity": 10 } },
        "LevelProgressionPathDefinition": { "path": { "Levels": [{ "XpToLevelUp": 100 }, { "XpToLevelUp": 200 }] } },
        "MilestoneDefinition": { "jumps": { "Levels": [{ "CumulativeProgressToFinish": 5 }] } },
        "MilestoneTypes": { "ms": { "Jumps": "jumps" } },
        "RaceDefinition": { "race": { "MinScoreForValidReplay": 10, "MaxScoreForValidReplay": 100 } },
        "ChallengeDefinition": { "trial": {} },
        "DistrictDefinition": { "harbour": { "KeyContracts": [{}] } },
        "TireDefinition": { "tyre": {}, "slick": {}, "wide": {} },
        "TutorialStepDefinition": { "steering": {}, "nitro": {} },
        "CurrencyBundlePurchase": { "purse": {} },
        "CarItemPackPurchaseDefinition": { "tyres": { "Rewards": ["tyre"] } },
        "CarItemCompatibilityGroup": { "items": { "ByContract": { "0": ["tyre"] } } },
        "CarDefinition": {
            "kei": { "ItemCompatibility": "items", "StockColorOptions": [{}, {}] },
            "van": {}
        },
        "QvrRestApiErrorTypes": { "errors": { "ErrorTypes": [{ "ErrorId": "poor", "ErrorText": "T.Poor" }] } }
    })";
    static constexpr auto Texts = R"({ "Poor": "You need {0} more" })";
    static constexpr auto Session = R"({
        "sessionId": "s1", "account": { "id": "a1", "username": "Mio" }, "credentials": {},
        "mailboxStats": { "unreadCount": 1, "totalCount": 2 },
        "gameData": {
            "player": { "activeCarDefinitionId": "kei" }, "wallet": { "currencyBundle": { "contents": [{ "currencyDefinitionId": "cash", "amount": 500 }] } },
            "dailyMissions": { "endAt": "2100-01-01T00:00:00Z" },
            "cars": [{ "carDefinitionId": "kei", "levelInfo": { "progressionPathDefinitionId": "path" } },
                     { "carDefinitionId": "van", "levelInfo": { "progressionPathDefinitionId": "path" } }]
        }
    })";

    ClientFixture()
        : folder(std::filesystem::temp_directory_path() / ("client-" + std::to_string(getpid()))),
          database(Definitions, Texts),
          server([this](const TestServer::Request& request) { return Answer(request); }) {
        std::filesystem::create_directories(folder / "cache");
        Folders::Set(folder, folder / "cache", folder);
        App::Reset();
        Answers("POST /access/start-new-session", Session);
        Restart();
    }
    ~ClientFixture() override {
        run.reset();
        transport.reset();
        App::Reset();
        std::filesystem::remove_all(folder);
    }

    // What the server says to a call from now on; to any other it says {}.
    void Answers(const std::string& call, TestServer::Reply reply) {
        const std::scoped_lock lock(_mutex);
        _answers[call] = std::move(reply);
    }
    void Answers(const std::string& call, const std::string& body) { Answers(call, TestServer::Reply{200, body}); }
    static TestServer::Reply Refusal(const std::string& body) { return {400, body, {{"QVR-Error", "1"}}}; }

    // A new run of the game on the same device.
    void Restart() {
        run.emplace(CancelToken{});
        transport = MakeOwned<RemoteGameServerTransport>(server.Url());
        client = &run->Connect(transport, LocalJsonStorage(folder));
    }

    // Frames of a tenth of a second of game time, as quick as the network allows.
    template<class T>
    T Wait(const Task<T>& task) {
        WaitUntilTrue([&] { return task.IsDone(); });
        return task.Result();
    }
    void WaitUntilTrue(const std::function<bool()>& isMet) {
        for (int frames = 0; !isMet(); ++frames) {
            ASSERT_LT(frames, 100'000);
            App::Pump(1, 0.1);
            std::this_thread::sleep_for(std::chrono::microseconds(300));
        }
    }
    template<class T>
    std::string FailureOf(const Task<T>& task) {
        try {
            Wait(task);
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    }

    // The calls that have come since the last question, with their bodies.
    std::vector<std::string> Calls() {
        const auto all = server.Requests();
        std::vector<std::string> calls;
        for (auto i = _seen; i < all.size(); ++i)
            calls.push_back(all[i].method + " " + all[i].path + (all[i].body.empty() ? "" : " " + all[i].body));
        _seen = all.size();
        return calls;
    }
    HttpHeaders LastHeaders() { return server.Requests().back().headers; }

    ::Car& Car(const std::string& id) { return client->GameData().GetCar(GameDatabase::Lookup<CarDefinition>(id)); }
    template<class T>
    static Ref<T> Find(const std::string& id) {
        return GameDatabase::Lookup<T>(id);
    }

    const std::filesystem::path folder;
    LogLines log;
    TestDatabase database;

private:
    TestServer::Reply Answer(const TestServer::Request& request) {
        const std::scoped_lock lock(_mutex);
        const auto found = _answers.find(request.method + " " + request.path);
        return found == _answers.end() ? TestServer::Reply{200, "{}"} : found->second;
    }
    std::mutex _mutex;
    std::map<std::string, TestServer::Reply> _answers;
    std::size_t _seen = 0;

protected:
    TestServer server;
    std::shared_ptr<GameServerTransport> transport;
    std::optional<GameRun> run;
    GameServerClient* client = nullptr;
};
