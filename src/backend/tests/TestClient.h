// The real client over a real connection: a small server on loopback answers what a test tells it to.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "app/GameplaySettings.h"
#include "app/QvrLocalizationController.h"
#include "backend/GameRun.h"
#include "backend/remote/RemoteGameServerTransport.h"
#include "engine/core/Time.h"
#include "engine/frame/App.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "engine/tests/TestServer.h"
#include "gamedata/tests/TestDatabase.h"

class TestClient {
public:
    // Nothing is due in it: the game would ask for that by itself, in between.
    static constexpr auto Session = R"({
        "sessionId": "s1", "account": { "id": "a1", "username": "Mio" }, "credentials": {},
        "mailboxStats": { "unreadCount": 1, "totalCount": 2 },
        "gameData": {
            "player": { "activeCarDefinitionId": "kei" }, "dailyMissions": { "endAt": "2100-01-01T00:00:00Z" },
            "wallet": { "currencyBundle": { "contents": [{ "currencyDefinitionId": "cash", "amount": 500 }] },
                        "racePassLastRefreshedAt": "2100-01-01T00:00:00Z" },
            "cars": [{ "carDefinitionId": "kei", "levelInfo": { "progressionPathDefinitionId": "path" } },
                     { "carDefinitionId": "van", "levelInfo": { "progressionPathDefinitionId": "path" } }]
        }
    })";

    TestClient()
        : folder(std::filesystem::temp_directory_path() / ("client-" + std::to_string(getpid()))),
          server([this](const TestServer::Request& request) { return Answer(request); }) {
        std::filesystem::create_directories(folder / "cache");
        Folders::Set(folder, folder / "cache", folder);
        GameplaySettings::Setup(LocalJsonStorage(folder));
        Answers("POST /access/start-new-session", Session);
        Restart();
    }
    ~TestClient() {
        run.reset();
        transport.reset();
        GameplaySettings::Forget();
        QvrLocalizationController::Forget();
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
            if (frames == 50'000) throw std::runtime_error("What the test waits for does not come");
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

private:
    TestServer::Reply Answer(const TestServer::Request& request) {
        const std::scoped_lock lock(_mutex);
        const auto found = _answers.find(request.method + " " + request.path);
        return found == _answers.end() ? TestServer::Reply{200, "{}"} : found->second;
    }
    std::mutex _mutex;
    std::map<std::string, TestServer::Reply> _answers;
    std::size_t _seen = 0;

public:
    TestServer server;
    std::shared_ptr<GameServerTransport> transport;
    std::optional<GameRun> run;
    GameServerClient* client = nullptr;
};
