// The line between the game and its server, and the weather on it. It carries every request itself and waits for the
// answer before time goes on: how quick the machine is makes no difference.
#pragma once
#include <list>

#include "engine/data/Fields.h"
#include "engine/net/HttpTransfers.h"

class BadLine final : public HttpTransfers::Line {
public:
    enum class Trouble {
        None,
        RequestLost,      // the connection breaks before the server has heard anything
        AnswerLost,       // ... after it has done what it was asked for
        Silence,          // it has done it, and no answer comes for as long as the game waits
        Delay,            // the answer comes, but late
        SentTwice,        // by a library that repeats by itself what a dying connection has swallowed
        ServerLost,       // the server ends before it hears of it, and starts again
        ServerLostAfter,  // ... after it has done it
        Outage,           // for seconds no answer comes through, whatever is asked; the server does it all the same
    };
    struct Outcome {
        HttpResponse response;
        std::exception_ptr failure;
    };

    BadLine() { HttpTransfers::InPlaceOfTheNetwork = this; }
    ~BadLine() override { HttpTransfers::InPlaceOfTheNetwork = nullptr; }

    std::function<void()> RestartServer;
    std::function<void(const HttpRequest& request)> OnDone;      // the server has answered it, whoever hears of that
    std::function<void(const HttpRequest& request)> OnAnswered;  // the game has heard of it

    // The trouble comes over the request that leaves after so many others.
    void Strike(Trouble trouble, int after) { _coming = trouble, _untilThen = after; }
    bool HasStruck() const { return _coming == Trouble::None; }
    bool IsOut() const { return _outageEnds > 0; }
    void ClearUp() { _coming = Trouble::None, _outageEnds = 0; }
    double LengthOfOutage = 0;  // seconds

    void RunFrame();  // what is due leaves, what has come is handed over
    bool IsIdle() const { return _transfers.empty(); }

    static Outcome Exchange(HttpRequest request);  // past all weather

    int Start(HttpRequest request, double timeout, HttpTransfers::Ended ended) override;
    void Cancel(int transfer) override;

private:
    struct Transfer {
        int number;
        HttpRequest request;
        double timeout;
        HttpTransfers::Ended ended;
        std::optional<Outcome> outcome{};
        double arrives = 0;  // of the outcome
    };
    void Carry(Transfer& transfer);
    Outcome AskServer(const HttpRequest& request);
    void HandOver(int number);

    std::list<Transfer> _transfers;
    int _last = 0;
    Trouble _coming = Trouble::None;
    int _untilThen = 0;
    double _outageEnds = 0;
};
ENUM_NAMES(BadLine::Trouble, None, RequestLost, AnswerLost, Silence, Delay, SentTwice, ServerLost, ServerLostAfter,
           Outage)
