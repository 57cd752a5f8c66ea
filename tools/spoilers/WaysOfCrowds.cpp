// One machine that plays ninety players at once, or brings in small pieces what it may not bring in large ones.
#include <openssl/ssl.h>

#include "backend/realtime/SocketIoSerialiser.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/json/JsonSerialisation.h"
#include "tools/spoilers/Spoiler.h"
#include "tools/spoilers/Ways.h"

using namespace RealtimeEvents;
using Place = Spoilers::Place;

namespace {

constexpr std::size_t Many = 90;

template<class TRequest, class TAnswer>
std::string Written(const RealtimeCall<TRequest, TAnswer>& call, const std::type_identity_t<TRequest>& request,
                    const char* number = "") {
    return fmt::format("42{}[\"{}\",{}", number, call.path, SocketIoSerialiser::Serialize(request).json.substr(1));
}

// The others hear each time that it has left, and all about its car. Coming back begins anew.
std::function<void()> ComeAgainAndAgain(const Place& place) {
    const auto spoiler = std::make_shared<Spoiler>(place.uri);
    const auto car = OnlineGame::WordyCar();
    const std::vector<std::string> messages{"40", Written(JoinRandomCruise, {"brinehook", Language::English, car}),
                                            Written(JoinRandomCarMeet, {"blackmarket", Language::English, car})};
    return [spoiler, messages, player = spoiler->Introduce()] { spoiler->HoldTalk(player, messages); };
}

// Each answer brings the cars of fifteen others.
std::function<void()> AskForEverybodysCars(const Place& place) {
    const auto spoiler = std::make_shared<Spoiler>(place.uri);
    const auto join = Written(JoinRandomCruise, {"brinehook", Language::English, OnlineGame::WordyCar()}, "1");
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
    return [spoiler, begin, car = OnlineGame::WordyCar()] {
        const auto [path, id] = begin();
        spoiler->Ask(Spoiler::Verb::put, path, "\xFF\xD8\xFF");
        spoiler->Ask(Operations::CompleteBuildShare({id, car}));
    };
}

}  // namespace

std::vector<Way> WaysOfCrowds() {
    return {{"comes again and again, in a car with much to say", ComeAgainAndAgain},
            {"comes as ninety players who ask for everybody's cars", AskForEverybodysCars},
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

// The first words of a game to a server that encrypts.
static std::string Hello() {
    const std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(SSL_CTX_new(TLS_client_method()), &SSL_CTX_free);
    const std::unique_ptr<SSL, decltype(&SSL_free)> game(SSL_new(context.get()), &SSL_free);
    BIO* said = BIO_new(BIO_s_mem());
    SSL_set_bio(game.get(), BIO_new(BIO_s_mem()), said);
    SSL_connect(game.get());
    char* words = nullptr;
    const auto size = BIO_get_mem_data(said, &words);
    return {words, std::size_t(size)};
}

// The server answers those words with its key, which takes a while.
void HangUpAtTheDoor(const Place& place) {
    using namespace std::chrono_literals;
    using Clock = std::chrono::steady_clock;
    std::atomic<int> times = 0;
    const std::jthread spoiling([&, hello = Hello()](const std::stop_token& end) {
        for (Spoiler spoiler(place.uri); !end.stop_requested(); ++times) spoiler.HangUp(hello);
    });
    Clock::duration longest{};
    for (const auto end = Clock::now() + 4s; Clock::now() < end; std::this_thread::sleep_for(200ms)) {
        const auto asked = Clock::now();
        if (Spoiler(place.uri).Ask(Operations::GetServerUtcNow()).empty())
            throw std::runtime_error("Whoever hangs up keeps newcomers out");
        longest = std::max(longest, Clock::now() - asked);
    }
    fmt::print("Somebody opens connections and hangs up, {} times: newcomers wait for {} ms at most\n", times.load(),
               longest / 1ms);
    if (longest > 1s) throw std::runtime_error("Whoever hangs up keeps newcomers waiting");
}

// Fifty connections a second from the house in which others play, too: all that one has there, again and again. Nothing
// more is said on them than that.
void SitBesideOthers(const Place& place) {
    using namespace std::chrono_literals;
    using Clock = std::chrono::steady_clock;
    const std::string house = "127.0.2.1", hello = Hello(), post = "POST /access/register/guest HTTP/1.1\r\n";
    const std::pair<const char*, std::string> beginnings[] = {{"nothing", ""},
                                                              {"half a greeting", hello.substr(0, hello.size() / 2)},
                                                              {"half a head", post},
                                                              {"half a request", post + "Content-Length: 9\r\n\r\n{"}};
    for (const auto& [what, bytes] : beginnings) {
        const bool isGreeting = bytes.empty() || bytes.front() != 'P';
        std::jthread spoiling([&](const std::stop_token& end) {
            for (Spoiler spoiler(place.uri, house); !end.stop_requested(); std::this_thread::sleep_for(20ms))
                isGreeting ? spoiler.HoldRaw(bytes) : spoiler.Hold(bytes);
        });
        std::this_thread::sleep_for(3s);
        Clock::duration longest{};
        for (int i = 0; i < 20; ++i) {
            const auto asked = Clock::now();
            if (Spoiler(place.uri, house).Ask(Operations::GetServerUtcNow()).empty())
                throw std::runtime_error(fmt::format("Whoever says {} keeps out the whole house", what));
            longest = std::max(longest, Clock::now() - asked);
        }
        fmt::print("Somebody says {} and holds the line: others in the house wait for {} ms at most\n", what,
                   longest / 1ms);
        if (longest > 1s) throw std::runtime_error("One player keeps the house waiting");
        if (bytes.empty() && !Spoiler(place.uri, house).GreetSlowly(hello, 3s))
            throw std::runtime_error("Whoever says nothing keeps out those who greet over a slow line");
    }
}

// Who has left without hanging up holds no place of theirs.
void SayGoodbyeBesideOthers(const Place& place) {
    for (const auto* goodbye : {"41", "1"}) {  // a player's, and a connection's
        const auto house = fmt::format("127.0.3.{}", goodbye);
        Spoiler leaving[] = {{place.uri, house}, {place.uri, house}, {place.uri, house}}, other(place.uri, house);
        for (auto& spoiler : leaving)
            for (const auto& player : spoiler.Introduce(30))
                for (int i = 0; i < 4; ++i) spoiler.HoldTalk(player, {"40", goodbye});
        if (!other.HoldTalk(other.Introduce(), {"40"}))
            throw std::runtime_error("Whoever says goodbye and never hangs up keeps out the whole house");
    }
    fmt::print("Somebody says goodbye hundreds of times and never hangs up: others in the house come in\n");
}
