// Many evenings in bad weather, side by side; evenings/Evening.h tells what one is. tools/storm runs it.
//
//   storm FIRST [LAST [WISH]]      an evening for each seed, with nothing but that one wish; a single one tells its
//   story
//
// Each has a process of its own, so that it begins alike wherever it stands in the row.
#include <fmt/ranges.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <regex>

#include "SetUp.h"
#include "engine/frame/App.h"
#include "engine/services/Files.h"
#include "tools/evenings/Evening.h"
#include "tools/evenings/Fate.h"

namespace {

constexpr int Turns = 40;
constexpr unsigned EnoughForAllCalls = 100;  // evenings

std::string FileOf(unsigned seed, const char* what) {
    return fmt::format("{}/{}", std::getenv("TMPDIR"), what) + std::to_string(seed);
}

// Leaves its story and its calls in files, and everything else where it stands.
[[noreturn]] void SpendEvening(unsigned seed, const std::string& onlyWish, bool isTold) {
    constexpr rlimit longest{120, 120};  // seconds of work; it takes five
    setrlimit(RLIMIT_CPU, &longest);
    Fate::Begin(seed);
    Log::SetConsole(false);
    App::Start(&SetUpGame);
    Evening::SetUpTestSuite();
    auto& evening = *new Evening(seed);
    std::string end = "A good evening";
    bool isGood = true;
    try {
        evening.Spend(Turns, onlyWish);
    } catch (const std::exception& error) {
        end = error.what();
        isGood = false;
    }
    std::string story = fmt::format("Seed {}\n  {}\n  {}\n", seed, fmt::join(evening.Story(), "\n  "), end);
    if (isTold && !isGood) story += fmt::format("The game says\n  {}\n", fmt::join(evening.LogOfLastTurn(), "\n  "));
    Files::Save(FileOf(seed, "story"), story);
    Files::Save(FileOf(seed, "end"), fmt::format("{}: {}", evening.Story().back(), end.substr(0, end.find('\n'))));
    Files::Save(FileOf(seed, "calls"), fmt::format("{}\n", fmt::join(evening.CallsDone(), "\n")));
    _exit(isGood ? 0 : 1);
}

// Those of Operations.h that change something, as patterns.
std::vector<std::pair<std::string, std::regex>> ChangingCalls() {
    std::vector<std::pair<std::string, std::regex>> calls;
    const auto operations = Files::Read("src/backend/wire/Operations.h");
    const std::regex operation(R"re((\w+)\{\s*(Post|Delete),\s*"([^"]+)")re"), place(R"(\{\})");
    for (std::sregex_iterator found(operations.begin(), operations.end(), operation), end; found != end; ++found) {
        const auto verb = (*found)[2] == "Post" ? "POST " : "DELETE ";
        calls.emplace_back((*found)[1], verb + std::regex_replace((*found)[3].str(), place, "[^/\n]+") + "\n");
    }
    return calls;
}

class Evenings {
public:
    Evenings() {
        std::filesystem::create_directories(_folder);
        std::filesystem::permissions(_folder, std::filesystem::perms::owner_all);
        for (const char* use : {"TMPDIR", "XDG_RUNTIME_DIR"}) setenv(use, _folder.c_str(), true);
    }
    ~Evenings() { std::filesystem::remove_all(_folder); }

    void Spend(unsigned first, unsigned last, const std::string& onlyWish) {
        _isAlone = first == last;
        for (unsigned seed = first; seed <= last; ++seed) {
            if (int(_running.size()) == sysconf(_SC_NPROCESSORS_ONLN)) WaitForOne();
            const pid_t process = fork();
            if (process == 0) SpendEvening(seed, onlyWish, _isAlone);
            _running[process] = seed;
        }
        while (!_running.empty()) WaitForOne();
    }

    // Whether all is well.
    bool Report(unsigned count) const {
        for (const unsigned seed : _bad) fmt::print("Seed {}: {}\n", seed, Read(seed, "end"));
        fmt::print("{} evenings, {} went wrong\n", count, _bad.size());
        if (count < EnoughForAllCalls) return _bad.empty();
        std::vector<std::string> untried;
        for (const auto& [name, call] : ChangingCalls())
            if (!std::regex_search(_calls, call)) untried.push_back(name);
        if (!untried.empty()) fmt::print("Nobody tried {}\n", fmt::join(untried, ", "));
        return _bad.empty() && untried.empty();
    }

private:
    static std::string Read(unsigned seed, const char* what) {
        const auto file = FileOf(seed, what);
        return std::filesystem::exists(file) ? Files::Read(file) : "a crash\n";
    }
    void WaitForOne() {
        int status = 0;
        const auto seed = _running.extract(wait(&status)).mapped();
        if (status != 0) _bad.insert(seed);
        if (_isAlone) fmt::print("{}", Read(seed, "story"));
        _calls += Read(seed, "calls");
    }

    const std::string _folder = (std::filesystem::temp_directory_path() / fmt::format("storm-{}", getpid())).string();
    std::map<pid_t, unsigned> _running;
    std::set<unsigned> _bad;
    bool _isAlone = false;
    std::string _calls;
};

}  // namespace

int main(int count, char** words) {
    if (count < 2) return 2;
    const unsigned first = unsigned(std::stoul(words[1]));
    const unsigned last = count > 2 ? unsigned(std::stoul(words[2])) : first;
    Evenings evenings;
    evenings.Spend(first, last, count > 3 ? words[3] : "");
    return evenings.Report(last - first + 1) ? 0 : 1;
}
