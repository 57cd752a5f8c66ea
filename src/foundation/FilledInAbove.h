// How a part calls those above it, which it does not know: it asks for functions, and they fill them in before the game
// begins. What nobody has filled in does not happen.
//
//   struct Openers : FilledInAbove<Openers> { std::function<Task<>(CancelToken)> Mailbox; };      below
//   if (const auto& mailbox = Openers::All().Mailbox) co_await mailbox(ct);
//
//   static const bool IsKnown = (Openers::All().Mailbox = &MailboxScreen::Show, true);            above
#pragma once
#include <functional>

template<class Functions>
struct FilledInAbove {
    static Functions& All() {
        static auto& all = *new Functions;
        return all;
    }
};
