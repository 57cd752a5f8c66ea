// Plays without pause at a server that is killed again and again at random moments, then over a line that loses answers
// (lag.py), and then at a server whose disk is full.
// Every call has a known effect. Whatever happens, the account must show either all of it or nothing: all of it where
// an answer came, and nothing where the server refused.
#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <random>

#include "SetUp.h"
#include "engine/core/Log.h"
#include "engine/net/PinnedKeys.h"
#include "gamedata/GameDatabase.h"
#include "localserver/storage/ContentPacks.h"
#include "localserver/tests/ServerPlayer.h"
#include "model/ContractOffer.h"
#include "model/metagame/CurrencyPurchase.h"
#include "tools/spoilers/Spoilers.h"

namespace {

std::mt19937 Chance(std::random_device{}());

// A program that says in its first line where it listens. It ends with this.
class Program {
public:
    Program(const std::vector<std::string>& words, const std::function<void()>& prepare = [] {}) {
        int ends[2];
        if (pipe2(ends, O_NONBLOCK) != 0) throw std::runtime_error("There is no pipe");
        _process = fork();
        if (_process == 0) {
            dup2(ends[1], STDOUT_FILENO);
            close(ends[0]);
            prepare();
            std::vector<char*> arguments;
            for (const auto& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
            arguments.push_back(nullptr);
            execv(arguments[0], arguments.data());
            _exit(1);
        }
        close(ends[1]);
        fcntl(ends[0], F_SETFL, 0);
        for (char letter = 0; read(ends[0], &letter, 1) == 1 && letter != '\n';) firstLine += letter;
        _output = ends[0];  // nobody reads what follows: whoever writes it after the program's end never blocks
    }
    Program(const Program&) = delete;
    ~Program() {
        End(SIGKILL);
        close(_output);
    }
    void End(int signal) {
        if (_process <= 0) return;
        kill(_process, signal);
        waitpid(std::exchange(_process, 0), nullptr, 0);
    }
    int Handles() const {
        const std::filesystem::directory_iterator all(fmt::format("/proc/{}/fd", _process));
        return int(std::distance(begin(all), end(all)));
    }
    std::string ReadOutput() const {  // since the last time
        std::string text;
        std::array<char, 4096> piece;
        for (pollfd output{_output, POLLIN, 0}; poll(&output, 1, 0) > 0 && output.revents & POLLIN;)
            text.append(piece.data(), std::size_t(std::max<ssize_t>(read(_output, piece.data(), piece.size()), 0)));
        return text;
    }
    std::string firstLine;

private:
    pid_t _process;
    int _output;
};

class Besieged {
public:
    Besieged(std::string program, std::string packs, std::string data)
        : _program(std::move(program)), _packs(std::move(packs)), _data(std::move(data)) {}

    // Returns when it answers. It is open to the network, as most are: who comes from this machine may encrypt or not.
    // No file of its grows beyond the limit.
    void Start(rlim_t largestFile = RLIM_INFINITY) {
        _running.emplace(std::vector<std::string>{_program, "--packs", _packs, "--data", _data, "--port", "0",
                                                  "--account", "seeded", "--developer"},
                         [=] {
                             signal(SIGXFSZ, SIG_IGN);
                             const rlimit limit{largestFile, largestFile};
                             setrlimit(RLIMIT_FSIZE, &limit);
                         });
        const auto& line = _running->firstLine;
        const auto key = line.find('#'), port = line.rfind(':', key);
        if (key == line.npos) throw std::runtime_error("The server does not start");
        const auto here = "127.0.0.1" + line.substr(port, key - port);
        uri = "http://" + here;
        encryptedUri = PinnedKeys::Trust("https://" + here + line.substr(key));
    }
    void Kill(int signal = SIGKILL) { _running->End(signal); }
    int Handles() const { return _running->Handles(); }
    std::string ReadOutput() const { return _running->ReadOutput(); }
    std::int64_t LargestFile() const {
        std::int64_t largest = 0;
        for (const auto& file : std::filesystem::directory_iterator(_data))
            if (file.is_regular_file()) largest = std::max(largest, std::int64_t(file.file_size()));
        return largest;
    }

    std::string uri, encryptedUri;

private:
    const std::string _program, _packs, _data;
    std::optional<Program> _running;
};

// What must add up.
struct Books {
    CurrencyBundle money;
    int experience = 0;
    std::string contracts;  // how far each has come

    static Books Of(const GameDataDto& data) {
        Books books{data.Wallet.CurrencyBundle};
        for (const auto& car : data.Cars) {
            books.experience += car.LevelInfo.CumulativeXp;
            for (const auto& contract : car.ContractsInfo.Contracts) books.contracts += StateOf(contract.State);
        }
        return books;
    }
    static char StateOf(ContractState state) { return "arcf"[int(state)]; }
    bool Matches(const Books& other) const {
        return money.HasSameContents(other.money) && experience == other.experience && contracts == other.contracts;
    }
    std::string ToString() const {
        return fmt::format("{}, {} XP, contracts {}", money.ToString(), experience, contracts);
    }
};

struct Step {
    const char* name;
    ServerCall<GameDataUpdateResponse> call;
    Books after;
};

class Defender {
public:
    explicit Defender(Besieged& server) : _server(server) {
        _server.Start();
        ServerGame visitor(_server.uri);
        _token = visitor.Ask(Operations::RegisterAsGuest({"Besieged", Language::English})).Token;
        Connect();
        _books = Now();
    }

    // Until the server is gone, or the time.
    void Play(std::chrono::steady_clock::time_point end) {
        while (std::chrono::steady_clock::now() < end) {
            const auto step = Choose();
            try {
                _player->Ask(step.call);
                ++answered;
                _books = step.after;
            } catch (const RestApiException& refusal) {
                ++refused;
                lastRefusal = refusal.Error;  // the rules come without the words for players
                if (!Check(step)) return;
            } catch (const std::exception&) {  // no answer
                _unanswered.emplace(step);
                return;
            }
        }
    }

    // After a new start of the server; over a bad line for as long as it takes.
    void Connect(const std::string& badLine = {}) {
        for (_player.reset(); !_player;) {
            try {
                _player.emplace(Visit(badLine.empty() ? _server.uri : badLine));
            } catch (const HttpError&) {
                if (badLine.empty()) throw;
            }
        }
        if (!_unanswered) return;
        const auto step = *std::exchange(_unanswered, std::nullopt);
        const auto now = Now();
        if (now.Matches(step.after))
            _books = step.after, ++doneWithoutAnswer;
        else if (!now.Matches(_books))
            Complain(step, "was half done, or done twice");
    }
    void Check() const {
        if (!Now().Matches(_books)) throw std::runtime_error("The books don't balance");
    }

    int answered = 0, refused = 0, doneWithoutAnswer = 0;
    std::string lastRefusal;

private:
    ServerGame Visit(const std::string& uri) const {
        ServerGame game(uri);
        game.transport->SetPlayerAuthorization(_token);
        return game;
    }
    Books Now() const { return Books::Of(Visit(_server.uri).Ask(Operations::GetGameData()).GameData); }

    // Whether the server is still there.
    bool Check(const Step& refused) {
        try {
            if (!Now().Matches(_books)) Complain(refused, "was refused and had an effect");
            return true;
        } catch (const HttpError&) {
            return false;
        }
    }

    [[noreturn]] void Complain(const Step& step, const char* what) {
        throw std::runtime_error(fmt::format("\"{}\" {}\n  before: {}\n  after:  {}\n  server: {}", step.name, what,
                                             _books.ToString(), step.after.ToString(), Now().ToString()));
    }

    // Buys now and then; else brings the car's only contract one step further.
    Step Choose() {
        const auto car = _player->Model();
        auto after = _books;
        if (Chance() % 3 == 0) {
            const bool isRich = after.money.AmountOf(GameDatabase::First<CurrencyTypes>().Cash) > 1'000'000;
            const Ref purchase =
                GameDatabase::Lookup<SingleCurrencyRegularPurchase>(isRich ? "store_credit_m" : "store_token_s");
            if (!after.money.HasAsMuchOrMoreThan(purchase->Cost())) {
                const auto gift = purchase->Cost() * 100;
                after.money.Add(gift);
                return {"give money", Operations::DebugGiveCurrency({gift}), after};
            }
            after.money.Subtract(purchase->Cost());
            after.money.Add(purchase->Contents());
            return {"buy", Operations::PurchaseCurrency(purchase), after};
        }
        if (_player->Contracts().empty()) {
            const Ref currency = GameDatabase::Lookup<CurrencyDefinition>("cur_cash");
            const auto offer = ContractOffer::For(_player->Car(), currency, _player->data->Wallet());
            after.money.Subtract(offer->CostFor(_player->Car()));
            after.contracts = "a";
            return {"start", Operations::StartCurrencyContract(car, currency), after};
        }
        const auto& contract = *_player->Contracts()[0];
        if (contract.State() == ContractState::Active) {
            after.contracts = "r";
            return {"drive", Operations::DebugCompleteContract(car, contract.Id), after};
        }
        if (contract.State() == ContractState::ReadyToCollect) {
            after.contracts = "c";
            for (const auto& reward : contract.Rewards) {
                if (const auto* money = dynamic_cast<const CurrencyReward*>(reward.get()))
                    after.money.Add(money->CurrencyBundle);
                if (const auto* experience = dynamic_cast<const CarXpReward*>(reward.get()))
                    after.experience += experience->Amount;
            }
            return {"collect", Operations::CollectContract(car, contract.Id), after};
        }
        after.contracts = "";
        return {"clear", Operations::ClearContract(car, contract.Id), after};
    }

    Besieged& _server;
    std::string _token;
    std::optional<ServerPlayer> _player;
    Books _books;
    std::optional<Step> _unanswered;
};

using namespace std::chrono_literals;
const auto Never = std::chrono::steady_clock::time_point::max();

void PlayWhileItIsKilled(Besieged& server, Defender& player, int kills) {
    for (int i = 0; i < kills; ++i) {
        std::jthread killer([&, delay = std::chrono::microseconds(Chance() % 400'000)] {
            std::this_thread::sleep_for(delay);
            server.Kill();
        });
        player.Play(Never);
        killer.join();
        server.Start();
        player.Connect();
    }
    player.Check();
    fmt::print(
        "Killed {} times: {} calls were answered, {} more had been done when the server died. The books balance.\n",
        kills, player.answered, player.doneWithoutAnswer);
    if (player.refused > 0) throw std::runtime_error("It refused what it should not: " + player.lastRefusal);
}

std::vector<std::string> LineTo(const Besieged& server, const char* losses, const char* machine = "127.0.0.1") {
    return {"tools/lag.py", "0", server.uri.substr(server.uri.rfind(':') + 1), losses, machine};
}

void PlayOverABadLine(const Besieged& server, Defender& player) {
    constexpr const char* losses = "0.2";
    const Program line(LineTo(server, losses));
    const int answered = player.answered, done = player.doneWithoutAnswer;
    int breaks = 0;
    for (const auto end = std::chrono::steady_clock::now() + 30s; std::chrono::steady_clock::now() < end; ++breaks) {
        player.Connect("http://127.0.0.1:" + line.firstLine);
        player.Play(end);
    }
    player.Connect();
    player.Check();
    fmt::print(
        "Over a bad line: {} calls were answered, {} times no answer came, to {} calls that had been done. The "
        "books balance.\n",
        player.answered - answered, breaks - 1, player.doneWithoutAnswer - done);
    if (player.refused > 0) throw std::runtime_error("It refused what it should not: " + player.lastRefusal);
}

void PlayOnAFullDisk(Besieged& server, Defender& player) {
    server.Kill(SIGTERM);  // it leaves its database alone, without the log of the latest changes
    server.Start(rlim_t(server.LargestFile() + 100'000));
    player.Connect();
    player.Play(std::chrono::steady_clock::now() + 5s);
    const int refused = player.refused;
    server.Kill();
    server.Start();
    player.Connect();
    player.Check();
    player.Play(std::chrono::steady_clock::now() + 1s);
    player.Check();
    if (refused == 0 || player.refused > refused) throw std::runtime_error("The disk was not full when it should be");
    fmt::print("Disk full: {} calls were refused (\"{}\"). The books balance, and play went on.\n", refused,
               player.lastRefusal);
}

}  // namespace

int main(int count, char** words) {
    std::string program, packs;
    int kills = 200;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string_view name = words[i];
        if (name == "--server") program = words[i + 1];
        if (name == "--packs") packs = words[i + 1];
        if (name == "--kills") kills = std::stoi(words[i + 1]);
    }
    const auto data = (std::filesystem::temp_directory_path() / fmt::format("siege-{}", getpid())).string();
    rlimit handles{};  // spoilers hold thousands of connections
    getrlimit(RLIMIT_NOFILE, &handles);
    handles.rlim_cur = handles.rlim_max;
    setrlimit(RLIMIT_NOFILE, &handles);
    int result = 0;
    try {
        Log::SetConsole(false);
        App::Start(&SetUpModel);
        const ContentPacks content(packs);
        const GameDatabase::OfThisThread definitions(content.Definitions());
        Besieged server(program, packs, data);
        Defender player(server);
        PlayWhileItIsKilled(server, player, kills);
        PlayOverABadLine(server, player);
        PlayOnAFullDisk(server, player);
        const Program detour(LineTo(server, "0", "127.0.0.2"));
        Spoilers::PlayAmongThem({server.encryptedUri, "http://127.0.0.1:" + detour.firstLine, packs, data,
                                 [&] { return server.Handles(); }, [&] { return server.ReadOutput(); }});
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        result = 1;
    }
    App::Stop();
    std::filesystem::remove_all(data);
    return result;
}
