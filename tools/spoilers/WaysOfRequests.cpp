#include <filesystem>

#include "backend/realtime/SocketIoSerialiser.h"
#include "cars/replay/CarReplaySerialiser.h"
#include "engine/data/Gzip.h"
#include "gamedata/GameDatabase.h"
#include "localserver/tests/ServerPlayer.h"
#include "model/metagame/LiveryData.h"
#include "tools/spoilers/Spoiler.h"
#include "tools/spoilers/Ways.h"

using Verb = Spoiler::Verb;
using Place = Spoilers::Place;

namespace {

std::shared_ptr<Spoiler> SomebodyNew(const Place& place) {
    auto spoiler = std::make_shared<Spoiler>(place.uri);
    spoiler->SignIn();
    return spoiler;
}
std::string PathOf(const std::string& uri) { return uri.substr(uri.find('/', uri.find("//") + 2)); }

CarBuild Painted(std::size_t layers) {
    auto build = CarBuild::Stock(GameDatabase::Lookup<CarDefinition>("nibbet"));
    build.DecalLayers.assign(layers, {"", GameDatabase::First<LiveryData>().DefaultDecalDefinition});
    return build;
}

std::function<void()> TakeNoDownloads(const Place& place) {
    ServerGame visitor(place.uri);
    const auto packs =
        visitor.Ask(Operations::GetGameServerDetailsForBuild(SemVer("1.0.0"))).PlatformDownloads.at(0).UriOptions.at(0);
    std::filesystem::path largest;
    for (const auto& file : std::filesystem::directory_iterator(place.packs))
        if (file.path().extension() == ".bundle" && (largest.empty() || file.file_size() > file_size(largest)))
            largest = file.path();
    return [spoiler = SomebodyNew(place), path = PathOf(packs) + "/" + largest.filename().string()] {
        spoiler->Hold("GET " + path + " HTTP/1.1\r\nHost: 127.0.0.1\r\n\r\n");
    };
}

std::function<void()> NeverEndRequests(const Place& place) {
    const auto head = [](const std::string& path, const std::string& more, std::size_t size) {
        return fmt::format("POST {} HTTP/1.1\r\nHost: 127.0.0.1\r\n{}Content-Length: {}\r\n\r\n", path, more, size);
    };
    return [=, spoiler = SomebodyNew(place)] {
        spoiler->Hold(head("/access/register/guest", "", 1'000'000));
        spoiler->Hold(head("/account/change-username", "Authorization: Bearer " + spoiler->token + "\r\n", 900'000) +
                      std::string(500'000, ' '));
    };
}

void BringPicture(Spoiler& spoiler, bool isKept) {
    const auto begun = spoiler.Ask(Operations::BeginPhotoShare());
    if (begun.empty()) return;
    spoiler.Ask(Verb::put, PathOf(Spoiler::TextIn(begun, "imageUploadUri")),
                "\xFF\xD8\xFF" + std::string(7 << 20, 'x'));
    if (isKept) spoiler.Ask(Operations::CompletePhotoShare({Spoiler::TextIn(begun, "imageUploadId")}));
}
std::function<void()> BringPictures(const Place& place, bool areKept) {
    return [spoiler = SomebodyNew(place), areKept] { BringPicture(*spoiler, areKept); };
}

// Once a machine has brought all that it may, there is no file for what it sends, not even for nothing.
std::function<void()> BringNothing(const Place& place) {
    return [spoiler = SomebodyNew(place)] {
        const auto begun = spoiler->Ask(Operations::BeginPhotoShare());
        if (begun.empty()) return;
        spoiler->Hold(fmt::format("PUT {} HTTP/1.1\r\nHost: 127.0.0.1\r\n\r\n",
                                  PathOf(Spoiler::TextIn(begun, "imageUploadUri"))));
    };
}

// The server reads it to find out that it is no race, and again, and again.
std::function<void()> BringDrives(const Place& place, const std::string& name, const std::string& replay) {
    auto player = Register<ServerPlayer>(place.uri, name);
    player.Ask(Operations::StartCurrencyContract(player.Model(), GameDatabase::Lookup<CurrencyDefinition>("cur_cash")));
    const auto& contract = *player.Contracts().at(0);
    const auto& race = *contract.Races().at(0);
    player.Ask(Operations::PurchaseContractRaceEntryCode(player.Model(), contract.Id, race.RaceDefinition));
    const auto rival = player.Ask(Operations::GetOpponentForRace(race.RaceDefinition));
    const auto upload = player.Ask(Operations::BeginReplayFileUpload({CarReplaySerialiser::Version}));
    const auto spoiler = std::make_shared<Spoiler>(place.uri);
    spoiler->token = player.transport->AuthToken();
    spoiler->Ask(Verb::put, PathOf(upload.UploadUri), replay);
    return [spoiler,
            submit = Operations::CreateRaceReplay(
                race.RaceDefinition, {race.EntryCode(), upload.ReplayFileId, 60, 60, StartLinePosition::Left}),
            report = Operations::ReportCorruptRaceReplay(rival.Id)] {
        spoiler->AskAtOnce(submit, 20);
        spoiler->Ask(report);
    };
}

std::function<void()> BringEndlessDrives(const Place& place) {
    CarReplay drive;
    constexpr int hours = 18;
    drive.FrameInputs.resize(hours * 60 * 60 * 60);
    drive.Keyframes.emplace_back();
    const auto bytes = CarReplaySerialiser::Serialize(drive);
    return BringDrives(place, "Endless", {bytes.begin(), bytes.end()});
}

// A few kilobytes, in which it has to look for each of the ones among all of the others.
std::function<void()> BringCrowdedDrives(const Place& place) {
    std::string keyframes, teleportations;
    for (int i = 0; i < 13'000; ++i) keyframes += R"({"frame":0},)";
    for (int i = 0; i < 130'000; ++i) teleportations += R"({"frame":1},)";
    teleportations.pop_back();
    return BringDrives(
        place, "Crowded",
        Gzip(fmt::format(R"({{"frameInputs":[0,0],"teleportations":[{}],"keyframes":[{}{{"frame":1}}]}})",
                         teleportations, keyframes)));
}

std::function<void()> WantMuchAtOnce(const Place& place) {
    auto player = Register<ServerPlayer>(place.uri, "Greedy");
    const auto spoiler = std::make_shared<Spoiler>(place.uri);
    spoiler->token = player.transport->AuthToken();
    constexpr int layers = 3000, connections = 90;
    return [spoiler, call = Operations::UpdateCarBuild(player.Model(), {Painted(layers)})] {
        spoiler->AskAtOnce(call, connections);
    };
}

std::function<void()> GuessCodes(const Place& place) {
    return [spoiler = SomebodyNew(place)] {
        constexpr const char* victim = "victim@harbour.example";
        spoiler->Ask(Operations::InitiateRegisterWithEmail({victim}));
        spoiler->Ask(Operations::CompleteRegisterWithEmail({victim, "000000", "Thief", Language::English}));
    };
}

// From each network of the line in turn.
std::function<void()> FromEverywhere(const Place& place, const std::function<void(Spoiler&)>& act) {
    std::vector<std::shared_ptr<Spoiler>> all;
    for (int i = 0; i < Spoiler::NetworksOfLine; ++i) {
        all.push_back(std::make_shared<Spoiler>(place.uri, Spoiler::MachineOfLine(i)));
        all.back()->SignIn();
    }
    return [all, act, next = std::size_t(0)] mutable { act(*all[next++ % all.size()]); };
}

constexpr std::size_t Friends = 20;

std::function<void()> SayGoodbyeInSilence(const Place& place) {
    const auto spoiler = std::make_shared<Spoiler>(place.uri);
    return [spoiler, friends = spoiler->Introduce(Friends)] {
        for (const auto& one : friends) spoiler->HoldTalk(one, {"1"});
    };
}

// As large as a message may be.
std::function<void()> MeetInHugeCars(const Place& place) {
    const auto spoiler = std::make_shared<Spoiler>(place.uri);
    RealtimeEvents::RandomCarMeet request{.Category = "blackmarket"};
    for (std::size_t layers = 100;; layers += 100) {
        auto larger = request;
        larger.CarBuild = Painted(layers);
        constexpr std::size_t largest = 250 << 10;
        if (SocketIoSerialiser::Serialize(larger).json.size() > largest) break;
        request = std::move(larger);
    }
    const auto event = fmt::format("42[\"{}\",{}", RealtimeEvents::JoinRandomCarMeet.path,
                                   SocketIoSerialiser::Serialize(request).json.substr(1));
    std::vector<std::string> messages(20, event);
    messages.insert(messages.begin(), "40");
    return [spoiler, friends = spoiler->Introduce(Friends), messages] {
        for (const auto& one : friends) spoiler->HoldTalk(one, messages);
    };
}

}  // namespace

std::vector<Way> WaysOfRequests() {
    return {
        {"asks for downloads and takes none", TakeNoDownloads},
        {"begins requests that never end", NeverEndRequests},
        {"brings pictures that nobody will see", [](const Place& place) { return BringPictures(place, false); }},
        {"brings pictures for everybody", [](const Place& place) { return BringPictures(place, true); }},
        {"brings files without sending any", BringNothing},
        {"calls nonsense", CallNonsense},
        {"talks nonsense", TalkNonsense},
        {"signs in as somebody new",
         [](const Place& place) { return [spoiler = SomebodyNew(place)] { spoiler->SignIn(); }; }},
        {"asks for codes and guesses them", GuessCodes},
        {"wants a car that is not there",
         [](const Place& place) {
             return [spoiler = SomebodyNew(place)] { spoiler->Ask(Verb::post, "/game-logic/car/none/set-active"); };
         }},
        {"wants much at once", WantMuchAtOnce},
        {"brings drives of eighteen hours", BringEndlessDrives},
        {"brings drives of two frames with much in them", BringCrowdedDrives},
        {"says goodbye and listens no more", SayGoodbyeInSilence},
        {"meets others in huge cars", MeetInHugeCars},
    };
}

// If each network counted for itself, they would have more connections than the server has for all, and 3 GB.
std::vector<Way> WaysOfOneLine() {
    if (!Spoiler::HasLine()) {
        fmt::print("Not tried: one line with many addresses, for want of a network with IPv6 to try it in\n");
        return {};
    }
    const auto way = [](const char* name, void (*act)(Spoiler&)) {
        return Way{name, [act](const Place& place) { return FromEverywhere(place, act); }};
    };
    return {way("holds connections from everywhere in a line",
                [](Spoiler& spoiler) {
                    for (int i = 0; i < 100; ++i) spoiler.HoldRaw("");
                }),
            way("brings pictures from everywhere in a line", [](Spoiler& spoiler) { BringPicture(spoiler, true); })};
}
