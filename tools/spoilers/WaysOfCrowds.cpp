// One machine that plays ninety players at once, or brings in small pieces what it may not bring in large ones.
#include "backend/realtime/SocketIoSerialiser.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/json/JsonSerialisation.h"
#include "model/metagame/LiveryData.h"
#include "tools/spoilers/Spoiler.h"
#include "tools/spoilers/Ways.h"

using namespace RealtimeEvents;
using Place = Spoilers::Place;

namespace {

constexpr std::size_t Many = 90;

// As much to say about it as others are still shown.
CarBuild WordyCar() {
    auto build = CarBuild::Stock(GameDatabase::Lookup<CarDefinition>("nibbet"));
    constexpr std::size_t layers = 100, size = 95'000;
    build.DecalLayers.assign(layers, {"", GameDatabase::First<LiveryData>().DefaultDecalDefinition});
    for (auto& layer : build.DecalLayers) layer.Scale = Vec3(0.01f);
    const std::string more((size - JsonSerialisation::Serialise(build).size()) / layers, 'x');
    for (auto& layer : build.DecalLayers) layer.LayerId = more;
    return build;
}

template<class TRequest, class TAnswer>
std::string Written(const RealtimeCall<TRequest, TAnswer>& call, const std::type_identity_t<TRequest>& request,
                    const char* number = "") {
    return fmt::format("42{}[\"{}\",{}", number, call.path, SocketIoSerialiser::Serialize(request).json.substr(1));
}

// Each answer brings the cars of fifteen others.
std::function<void()> AskForEverybodysCars(const Place& place) {
    const auto spoiler = std::make_shared<Spoiler>(place.uri);
    const auto join = Written(JoinRandomCruise, {"brinehook", Language::English, WordyCar()}, "1");
    return [spoiler, join, players = spoiler->Introduce(Many)] {
        if (spoiler->TalkOn(join) < Many / 2)
            for (const auto& player : players) spoiler->HoldTalk(player, {"40"});
    };
}

std::function<void()> FillTheChat(const Place& place) {
    const auto spoiler = std::make_shared<Spoiler>(place.uri);
    std::vector<std::string> messages(7, Written(SendMessage, {HonestChannel, "Buy my car"}));
    messages.insert(messages.begin(), {"40", Written(JoinChannel, {HonestChannel})});
    return [spoiler, messages, players = spoiler->Introduce(Many), next = std::size_t(0)] mutable {
        spoiler->HoldTalk(players[next++ % players.size()], messages);
    };
}

// The picture has three bytes.
std::function<void()> ShareWordyCars(const Place& place) {
    const auto spoiler = std::make_shared<Spoiler>(place.uri);
    spoiler->SignIn();
    const auto begin = [spoiler] {
        const auto begun = spoiler->Ask(Operations::BeginBuildShare());
        const auto address = Spoiler::TextIn(begun, "imageUploadUri");
        return std::pair(address.substr(address.find("/files/")), Spoiler::TextIn(begun, "imageUploadId"));
    };
    for (int i = 0; i < 7; ++i)  // each takes as much room as a large one, and leaves that of one more
        spoiler->Hold(fmt::format("PUT {} HTTP/1.1\r\nHost: 127.0.0.1\r\n\r\n", begin().first));
    return [spoiler, begin, car = WordyCar()] {
        const auto [path, id] = begin();
        spoiler->Ask(Spoiler::Verb::put, path, "\xFF\xD8\xFF");
        spoiler->Ask(Operations::CompleteBuildShare({id, car}));
    };
}

}  // namespace

std::vector<Way> WaysOfCrowds() {
    return {{"comes as ninety players who ask for everybody's cars", AskForEverybodysCars},
            {"writes into the chat as ninety players", FillTheChat},
            {"shares cars with a great deal to say", ShareWordyCars, 20}};
}

// Nineteen machines ask for the same address, and guess.
void AskForTheirCode(const Place& place) {
    const Requests::EmailAddress address{"honest@harbour.example"};
    auto honest = Register<ServerGame>(place.uri, "Mailed");
    place.readOutput();
    honest.Ask(Operations::InitiateConnectEmail(address));
    std::string output;
    OnlineGame::WaitFor([&] {
        output += place.readOutput();
        return output.contains(address.Email) && output.ends_with('\n');
    });
    const auto code = output.substr(output.find('\n', output.find(address.Email)) - 6, 6);
    for (int i = 0; i < 19; ++i) {
        Spoiler spoiler(place.uri);
        spoiler.Ask(Operations::InitiateRegisterWithEmail(address));
        for (int guess = 0; guess < 15; ++guess)
            spoiler.Ask(Operations::CompleteRegisterWithEmail({address.Email, "000000", "Thief", Language::English}));
    }
    honest.Ask(Operations::CompleteConnectEmail({address.Email, code}));
    fmt::print("Nineteen machines ask for codes for somebody else's address, and guess: theirs stays good\n");
}
