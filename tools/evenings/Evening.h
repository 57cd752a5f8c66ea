// One evening with the whole game: its server beside it, bad weather between them, and a player without hands. All of
// it follows from a seed, and goes wrong again in the same way.
//
// After each thing that the player does
// - the books of game and server are the same, and no call has had its effect twice;
// - where something went wrong the player has read one sentence, and the same thing works at the next try;
// - what falls due with time has come.
#pragma once
#include "start/tests/GameFixture.h"
#include "tools/evenings/BadLine.h"
#include "tools/evenings/Errand.h"

class Evening final : public GameFixture {
public:
    struct WentWrong : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    using GameFixture::SetUpTestSuite, GameFixture::Folder;

    explicit Evening(unsigned seed);
    void Spend(int turns, const std::string& onlyWish);  // throws what went wrong; no wish: anything

    const std::vector<std::string>& Story() const { return _story; }
    std::span<const std::string> LastLog() const { return std::span(log.lines).subspan(_logOfTurn); }
    const std::set<std::string>& CallsDone() const { return _callsDone; }  // "POST /account/delete"

private:
    void TestBody() override {}
    void Tell(const std::string& line) { _story.push_back(line); }
    int Pick(int count) { return int(_chance() % unsigned(count)); }

    // Around the game
    void KeepPace();  // after each of its frames
    void HeedDialog();
    std::string NameOf(const HttpRequest& request) const;
    void NoteCall(const HttpRequest& request);
    std::string AskServer(const char* path, const std::string& authorization) const;  // empty for nobody
    std::string BooksAtServer(const std::string& authorization) const;

    // The player
    using Doing = std::function<void()>;
    struct Told {};  // something went wrong on the way
    GameServerClient& Client() const;
    std::string Authorization() const;
    std::string AllAtServer() const;      // letters and names, too
    Doing Find(const std::string& wish);  // none where there is nothing of that kind to do now
    void Ask(const Deed::Call& call);
    void Go(const Errand::Way& way);
    void ComeHome();
    void LearnEverything();  // or Teska would lead the player by the hand
    static bool IsAtHome();
    void Settle();
    void CompareBooks();

    void Try(const std::string& wish);
    bool TryOnce(const std::string& wish, unsigned dice);  // whether it is done
    // The world
    void LetTimePass();
    void Sleep(std::chrono::seconds span);
    void WaitForWhatIsDue();
    void ChangeContent();  // to one that has some other things, and back
    bool HasOtherContent() const;
    std::set<std::string> Belongings() const;

    std::mt19937 _chance;
    BadLine _line;
    std::atomic<TimeSpan> _serverAhead{};                    // of the game's clock
    std::optional<std::set<std::string>> _belongingsBefore;  // the other content came
    std::vector<std::string> _story;
    std::size_t _logOfTurn = 0;

    int _sentences = 0;  // that the player has read in this turn
    bool _isReading = false, _isOnErrand = false;
    std::set<std::string> _callsDone, _effects;
    std::map<std::string, std::string> _booksAtServer;  // of each who has called
};
