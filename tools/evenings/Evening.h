// One evening with the whole game: its server beside it, bad weather between them, and a player without hands. All of
// it follows from a seed, and fails in the same way again.
//
// After each thing that the player does, the books of game and server are the same, no call has had its effect twice,
// and where something went wrong the player has read one sentence, and the same thing works at the next try.
#pragma once
#include "start/tests/GameFixture.h"
#include "tools/evenings/BadLine.h"
#include "tools/evenings/Deed.h"

class Evening final : public GameFixture {
public:
    struct WentWrong : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    using GameFixture::SetUpTestSuite, GameFixture::TearDownTestSuite;

    explicit Evening(unsigned seed);
    ~Evening() override;
    void Spend(int deeds);  // throws what went wrong

    const std::vector<std::string>& Story() const { return _story; }
    std::span<const std::string> LastLog() const { return std::span(log.lines).subspan(_logOfDeed); }
    const std::set<std::string>& CallsDone() const { return _callsDone; }  // "POST /account/delete"

private:
    void TestBody() override {}
    void Tell(const std::string& line);
    int Pick(int count) { return int(_chance() % unsigned(count)); }

    void KeepPace();    // of everything around the game, after each of its frames
    void HeedDialog();  // reads what went wrong, and closes it
    void NoteCall(const HttpRequest& request);
    std::string BooksAtServer(const std::string& authorization) const;  // empty for nobody

    GameServerClient& Client() const;
    std::string BooksAtServer() const;
    void ComeHome();
    void Settle();
    void CompareBooks();
    void Try(const std::string& name, const Deed::Find& find);
    bool TryOnce(const std::string& name, const Deed::Find& find, unsigned dice);

    std::mt19937 _chance;
    BadLine _line;
    std::atomic<TimeSpan> _serverAhead{};  // of the game's clock
    std::vector<std::string> _story, _sentences;
    std::size_t _logOfDeed = 0;
    bool _isReading = false;

    std::set<std::string> _callsDone, _effects;
    std::map<std::string, std::string> _booksAtServer;  // of each who has called
};
