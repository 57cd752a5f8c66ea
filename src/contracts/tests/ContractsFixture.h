// The real screens, and behind them a real server with a player who has just bought their first car. Set UI_PICTURES to
// a folder to look at the screens, and UI_SCREEN to 2400x1080 to see them on such a one; with UI_PACKS, the folder of
// cooked content, items have their pictures.
#pragma once
#include "app/GameplaySettings.h"
#include "app/QvrLocalizationController.h"
#include "app/navigation/IWorldMap.h"
#include "backend/GameRun.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Time.h"
#include "engine/services/Folders.h"
#include "engine/tests/InterfacePicture.h"
#include "foundation/InstancingStage.h"
#include "gamedata/tests/TestDatabase.h"
#include "localserver/tests/ServerFixture.h"
#include "shell/HeaderBar.h"
#include "ui/CommonTemplates.h"
#include "ui/tests/ViewFixture.h"

// Stands in for what only cooked content has.
class BlankAssets final : public AssetSource {
public:
    // Answers with a kind and no data. A sound counts only if its name begins with a lower-case
    // letter and the key does not end in "game", so "sounds/click" is silence. For other keys it
    // finds nothing.
    std::optional<Found> Read(std::string_view key) const override {
        if (key.starts_with("sounds/") && std::islower(key[7]) && !key.ends_with("game")) return Found{"silence", ""};
        if (key.starts_with("pictures/") || key.starts_with("decals/") || key.ends_with("_map") ||
            key == "ui/hud/nitro_order")
            return Found{"blank", ""};
        return {};
    }
    std::vector<std::string> Keys() const override { return {}; }

private:
    // Initialising this constant registers both kinds before a test runs. Each loader ignores its
    // arguments and makes a new, empty asset.
    static inline const bool AreKindsKnown =
        Assets::RegisterKind("silence",
                             [](const std::string&, std::string) -> Asset* {
                                 return Object::New<AudioClip>(AudioSamples{1, 48000, {0}});
                             }) &&
        Assets::RegisterKind(
            "blank", [](const std::string&, std::string) -> Asset* { return Object::New<Texture>(TextureShape{}); });
};

class ContractsFixture : public ViewFixture {
protected:
    // The one that the server's own tests have.
    struct RealServer final : ServerFixture {
        using ServerFixture::options, ServerFixture::Pass, ServerFixture::Start, ServerFixture::server;
        using ServerFixture::SetUpTestSuite, ServerFixture::TearDownTestSuite, ServerFixture::Folder;
        // The test framework demands a body before the class can be instantiated. This one is
        // created by hand in SetUp and never run as a test.
        void TestBody() override {}
    };
    // Only tells what it is asked for.
    class PaperMap final : public Component, public IWorldMap {
    public:
        // Must be set before an animation is played, since both animations write through it
        // unchecked. SetUp points it at the fixture's own text.
        std::string* seen = nullptr;
        bool IsOpen() const override { return false; }
        void Open() override {}
        void Close(bool) override {}
        void SelectDistrict(DistrictDefinition&, bool) override {}
        // Ends at once, so the flow under test goes on without waiting for an animation and leaves
        // a line that the test can compare.
        Task<> PlayContractIntroAnimation(Ref<Contract> contract) override {
            *seen += "started " + contract->SourceId + " ";
            return Finished();
        }
        Task<> PlayKeyEarnedAnimation(Ref<DistrictDefinition> district, int keyCount) override {
            *seen += fmt::format("key {} of {} ", keyCount, district->GetId());
            return Finished();
        }
    };

    // The sources of assets are shared by the whole suite and come before the server's own
    // preparations. TearDownTestSuite undoes the steps in reverse.
    static void SetUpTestSuite() {
        Assets::AddSource(_blanks);
        if (const char* packs = std::getenv("UI_PACKS")) Assets::AddSource(_packs = Pack::Open(packs));
        RealServer::SetUpTestSuite();
    }
    static void TearDownTestSuite() {
        RealServer::TearDownTestSuite();
        if (_packs) Assets::RemoveSource(_packs.get());
        Assets::RemoveSource(_blanks.get());
    }

    // The order matters: the server runs before the client connects, the folders are set before
    // anything is stored, and the guest needs a session before the car is bought. The header bar
    // and the map come last, with the bar bound to a client that already has its car.
    void SetUp() override {
        real = std::make_unique<RealServer>();
        // Set before Start, so that the server starts with it.
        real->options.allowsDeveloperCalls = true;
        real->Start();
        ViewFixture::SetUp();
        int width = 0, height = 0;
        const char* screen = std::getenv("UI_SCREEN");
        // Both numbers have to be read. With a text such as "2400" the screen keeps the size that
        // the view fixture gave it.
        if (screen && std::sscanf(screen, "%dx%d", &width, &height) == 2) Devices::SetScreen({width, height}, 160);
        std::filesystem::create_directories(_storage + "/cache");
        Folders::Set(_storage, _storage + "/cache", _storage);
        GameplaySettings::Setup(LocalJsonStorage(_storage));
        _run.emplace(CancelToken{});
        client = &_run->Connect(MakeOwned<RemoteGameServerTransport>(real->server->Uri()), LocalJsonStorage(_storage));
        Wait(client->RegisterAsGuest("Mio"));
        Wait(client->StartSession());
        const auto nibbet = Get<CarDefinition>("nibbet");
        Wait(client->PurchaseCar(nibbet, nibbet->StockColorOptions.front()));
        auto& bar = InstancingStage::InstantiateUi(CommonTemplates::Ui().HeaderBar.Get());
        HeaderBar::SetInstance(&bar);
        bar.BindGameServerClient(*client);
        auto& map = SceneObject::Create("Map").AddComponent<PaperMap>();
        map.seen = &seen;
        IWorldMap::Instance = &map;
    }
    // Takes apart in reverse: first the map and the run with its client, then the settings and the
    // view, then the server. The storage goes last, when nobody writes to it any more.
    void TearDown() override {
        IWorldMap::Instance = {};
        _run.reset();
        GameplaySettings::Forget();
        QvrLocalizationController::Forget();
        ViewFixture::TearDown();
        real.reset();
        std::filesystem::remove_all(_storage);
    }

    // Throws with the missing id, so a test with a wrong one stops here and not later at a null
    // reference.
    template<class T>
    static Ref<T> Get(const std::string& id) {
        auto* found = GameDatabase::Lookup<T>(id);
        if (!found) throw std::runtime_error("The content has no " + id);
        return found;
    }
    // Pumps the app until the task is done, because the task needs frames to get on. Blocking the
    // thread instead would keep it from ever ending.
    template<class T>
    static T Wait(const Task<T>& task) {
        Until([&] { return task.IsDone(); });
        return task.Result();
    }
    // Looks before it pumps, so what is already met costs no frame. It gives up after 10,000
    // frames with a pause of 200 microseconds each, thus after two seconds at the least, and
    // reports the visible texts.
    static void Until(const std::function<bool()>& isMet) {
        for (int frames = 0; !isMet(); ++frames) {
            if (frames == 10'000)
                throw std::runtime_error("What the test waits for does not come. The screen says: " + Texts());
            App::Pump();
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
    }
    static std::string Texts() {
        std::string texts;
        for (auto* label : Scenes::FindAll<Label>())
            if (label->Owner().ActiveInHierarchy()) texts += label->VisibleText() + "|";
        return texts;
    }
    // Taps a text as soon as it is there and at rest. That of a dialog which just closes goes before.
    void Choose(std::string_view text) {
        // The text found may belong to a dialog that is closing. If it is gone after 40 frames,
        // the wait starts again for the next one.
        do {
            Until([&] { return FindText(text) != nullptr; });
            App::Pump(40);
        } while (!FindText(text));
        Tap(MiddleOf(FindText(text)->Owner()));
    }
    // The frames before let a running transition end, so that the press meets the screen on top.
    // Those after let its consequences play out.
    void GoBack() {
        App::Pump(60);
        HeaderBar::Instance()->InvokeBack();
        App::Pump(60);
    }

    Car& OwnCar() { return *client->GameData().ActiveCar(); }
    // A reference into the car's own list, so it shows later changes and is not a snapshot.
    const std::vector<Ref<Contract>>& Contracts() { return OwnCar().ContractsInfo().Contracts(); }
    int Tokens() { return client->GameData().Wallet().CurrencyBundle().AmountOf(Get<CurrencyDefinition>("cur_token")); }
    Ref<Contract> Sign(const char* item) {
        return Wait(client->StartRegularContract(&OwnCar(), Get<CarEarnableDefinition>(item)));
    }
    // One that the server knows nothing of, for cash.
    Ref<Contract> MakeUp(ContractDto contract) {
        // The id and the rewards given by the caller are overwritten. The random id keeps two
        // made-up contracts from being taken for one.
        contract.Id = Uuid::Random();
        contract.Rewards = {std::make_shared<CurrencyReward>(Get<CurrencyDefinition>("cur_cash")->CreateBundle(8000))};
        ListUpdatesDto<ContractDto, std::string> added;
        added.Updated = {contract};
        GameDataUpdate update;
        // Goes in as an update of game data, the way that contracts reach the client's model, but
        // without a request to the server.
        update.UpdatedCars = {{.CarDefinition = OwnCar().CarDefinition, .Contracts = added}};
        client->GameData().SetData(update);
        // Relies on the update adding the new contract at the end of the list.
        return Contracts().back();
    }
    // Finishes what is still open, races first and then challenges, each with the same result.
    // What is completed is skipped, so a test may drive part of a contract by hand and leave the
    // rest to this.
    void Drive(const Ref<Contract>& contract, bool wins = true) {
        for (const auto& race : contract->Races()) {
            if (race->Completed()) continue;
            // Each race needs its own entry code, and 20 seconds pass between the purchase and the
            // report. Challenges need no code.
            Wait(client->PurchaseEntryCode(race.get()));
            real->Pass(std::chrono::seconds(20));
            Wait(client->ReportContractRaceResult(race.get(), wins));
        }
        for (const auto& challenge : contract->Challenges()) {
            if (challenge->Completed()) continue;
            real->Pass(std::chrono::seconds(20));
            Wait(client->ReportContractChallengeResult(challenge.get(), wins));
        }
    }

    static void Save(const std::string& name) {
        const char* folder = std::getenv("UI_PICTURES");
        if (!folder) return;
        // Lets animations come to rest, so that the picture does not catch a screen halfway.
        // Without a folder the function has already returned and no frames are spent.
        App::Pump(60);
        InterfacePicture(Colour::FromHex(0x0A0F1F)).Save(std::string(folder) + "/" + name + ".png");
    }

    std::unique_ptr<RealServer> real;
    Ref<GameServerClient> client;

private:
    static inline const std::shared_ptr<AssetSource> _blanks = std::make_shared<BlankAssets>();
    static inline std::shared_ptr<Pack> _packs;
    // Named after the server's folder but separate from it, so TearDown can remove it whole.
    const std::string _storage = RealServer::Folder() + "-game";
    const LogLines _log;
    // Optional, so that SetUp can begin the run after the folders are set and TearDown can end it
    // while the server still stands. The client comes from it and is of no use after the reset.
    std::optional<GameRun> _run;
};
