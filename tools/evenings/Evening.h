// One evening with the whole game: its server beside it, bad weather between them, and a player without hands. All of
// it follows from a seed, and goes wrong again in the same way.
//
// After each thing that the player does
// - the books of game and server are the same, and no call has had its effect twice;
// - where something went wrong the player has read one sentence, and the same thing works at the next try;
// - what falls due with time has come.
#pragma once
#include "start/tests/GameFixture.h"
#include "tools/evenings/Auditor.h"
#include "tools/evenings/BadLine.h"
#include "tools/evenings/Errand.h"

class Evening final : public GameFixture {
public:
    using GameFixture::SetUpTestSuite, GameFixture::Folder;

    explicit Evening(unsigned seed);
    void Spend(int turns, const std::string& onlyWish);  // throws what went wrong; no wish: anything

    const std::vector<std::string>& Story() const { return _story; }
    std::span<const std::string> LogOfLastTurn() const { return std::span(log.lines).subspan(_logOfTurn); }
    const std::set<std::string>& CallsDone() const { return _auditor.CallsDone(); }

private:
    void TestBody() override {}
    void Tell(const std::string& line) { _story.push_back(line); }
    int Pick(std::size_t count) { return int(_chance() % count); }
    GameServerClient& Client() const;
    std::string Authorization() const;

    // After each frame
    void KeepPace();
    void HeedDialog();

    // What the player does
    using Doing = std::function<void()>;
    struct Told {};                       // something has gone wrong on the way
    Doing Find(const std::string& wish);  // none where there is nothing of that kind to do now
    void Ask(const Deed::Call& call);
    void Go(const Errand::Way& way);
    void Strike(const std::string& wish);  // it gets into bad weather
    void Try(const std::string& wish);
    bool TryOnce(const std::string& wish, unsigned dice);  // whether it is done

    // Between that
    void ComeHome();
    static bool IsAtHome();
    void Settle();           // until nothing is under way
    void LearnEverything();  // or Teska would lead the player by the hand
    void CompareBooks();

    // What happens to the world
    void LetTimePass();
    void Sleep(std::chrono::seconds span);
    void WaitForWhatIsDue();
    void ChangeContent();  // to one that has some other things, and back
    bool HasOtherContent() const;
    std::set<std::string> Belongings() const;

    std::mt19937 _chance;
    BadLine _line;
    Auditor _auditor{uri};
    std::atomic<TimeSpan> _serverAhead{};     // of the game's clock
    std::set<std::string> _belongingsBefore;  // the other content came
    std::vector<std::string> _story;
    std::size_t _logOfTurn = 0;
    int _sentences = 0;  // that the player has read in this turn
    bool _isReading = false, _isOnErrand = false;
    bool _hasReadOfLastPurchase = false;  // that it had gone through, so that nothing was bought now
};
