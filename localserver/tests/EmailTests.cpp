// Accounts that come back on another machine.
#include "localserver/accounts/EmailCodes.h"
#include "localserver/tests/ServerFixture.h"

using namespace std::chrono_literals;

namespace {

class Email : public ServerFixture {
protected:
    Email() { Start(); }
    Game Login(const std::string& email) {
        auto game = Visit();
        EXPECT_TRUE(game.Ask(Operations::InitiateLoginWithEmail({email})).AccountFound);
        game.transport->SetPlayerAuthorization(
            game.Ask(Operations::CompleteLoginWithEmail({email, CodeFor(email)})).Token);
        return game;
    }
    const std::string mail = "mio@harbour.example";
};

TEST_F(Email, OpensTheAccountOnASecondMachine) {
    auto first = Visit();
    Register("Taken");
    EXPECT_FALSE(first.Ask(Operations::InitiateLoginWithEmail({mail})).AccountFound);
    first.Ask(Operations::InitiateRegisterWithEmail({mail}));
    const auto code = CodeFor(mail);
    const auto with = [&](const std::string& code, const char* name) {
        return Operations::CompleteRegisterWithEmail({mail, code, name, Language::German});
    };
    EXPECT_EQ(first.FailureOf(with(code == "000000" ? "000001" : "000000", "Mio")), "invalid_code");
    EXPECT_EQ(first.FailureOf(with(code, "taken")), "username_taken");
    EXPECT_NE(first.Ask(with(code, "Mio")).Token, "");
    EXPECT_EQ(first.FailureOf(with(code, "Mio2")), "invalid_code");

    auto second = Login("MIO@harbour.example");
    const auto session = second.Ask(Operations::StartNewSession());
    EXPECT_EQ(session.Account.Username, "Mio");
    EXPECT_EQ(session.Account.Language, Language::German);
    EXPECT_EQ(session.Credentials.EmailHint, "m***@harbour.example");
    EXPECT_EQ(second.FailureOf(Operations::InitiateRegisterWithEmail({mail})), "email_taken");
    EXPECT_TRUE(second.Ask(Operations::ValidateEmail({mail})).ValidationResult.InUse);
    for (const char* none : {"", "mio", "mio@", "mio@harbour", "mio@harbour.example\r\nBcc: x", "\x1b[2J@a.b"}) {
        EXPECT_FALSE(second.Ask(Operations::ValidateEmail({none})).ValidationResult.ValidFormat) << none;
        EXPECT_NE(second.FailureOf(Operations::InitiateRegisterWithEmail({none})), "") << none;
    }
}

TEST_F(Email, ComesAndGoesWithoutLockingAnybodyOut) {
    auto mio = Register("Mio");
    const auto asGuest = mio.transport->AuthToken();
    mio.Ask(Operations::ExpireInsecureLoginTokens());
    EXPECT_TRUE(mio.Ask(Operations::ValidateLoginToken({asGuest})).Valid);

    mio.Ask(Operations::InitiateConnectEmail({mail}));
    const auto connected = mio.Ask(Operations::CompleteConnectEmail({mail, CodeFor(mail)}));
    EXPECT_TRUE(connected.Credentials.HasEmail);
    EXPECT_TRUE(mio.Ask(Operations::ValidateLoginToken({asGuest})).Valid);  // in case the answer was lost
    mio.transport->SetPlayerAuthorization(connected.Token);
    mio.Ask(Operations::ExpireInsecureLoginTokens());
    EXPECT_FALSE(mio.Ask(Operations::ValidateLoginToken({asGuest})).Valid);

    const auto alone = mio.Ask(Operations::DisconnectEmail());
    EXPECT_FALSE(alone.Credentials.HasEmail);
    EXPECT_TRUE(mio.Ask(Operations::ValidateLoginToken({alone.Token})).Valid);
    EXPECT_FALSE(mio.Ask(Operations::InitiateLoginWithEmail({mail})).AccountFound);
}

TEST_F(Email, CodesCannotBeGuessed) {
    Visit().Ask(Operations::InitiateRegisterWithEmail({mail}));
    auto thief = Visit();
    const auto right = Operations::CompleteRegisterWithEmail({mail, CodeFor(mail), "Mio", Language::English});
    for (int i = 0; i < 10; ++i)
        thief.FailureOf(Operations::CompleteRegisterWithEmail({mail, "none", "Mio", Language::English}));
    EXPECT_EQ(thief.FailureOf(right), "invalid_code");
    thief.Ask(Operations::InitiateRegisterWithEmail({mail}));  // the next code is as good as new
    while (thief.FailureOf(Operations::InitiateRegisterWithEmail({mail})).empty()) continue;

    Pass(61min);
    thief.Ask(Operations::InitiateRegisterWithEmail({mail}));
    const auto late = Operations::CompleteRegisterWithEmail({mail, CodeFor(mail), "Mio", Language::English});
    Pass(16min);
    EXPECT_EQ(thief.FailureOf(late), "invalid_code");
}

// Whatever others ask for and guess.
TEST_F(Email, ACodeStaysGoodForWhoHasAskedForIt) {
    EmailCodes codes;
    const auto machine = [](int number) { return "10.0.0." + std::to_string(number); };
    const auto code = codes.Issue(mail, "here", now);
    for (int i = 1; i < 20; ++i) {
        EXPECT_NE(codes.Issue(mail, machine(i), now), "");
        for (int guess = 0; guess < 15; ++guess) codes.IsRight(mail, "none", machine(i), now);
    }
    EXPECT_EQ(codes.Issue(mail, machine(20), now), "");  // enough of them have one
    EXPECT_FALSE(codes.IsRight(mail, code, machine(20), now));
    EXPECT_TRUE(codes.IsRight(mail, code, "here", now));
    EXPECT_NE(codes.Issue(mail, "here", now), "");
    EXPECT_NE(codes.Issue(mail, machine(20), now.load() + 16min), "");
}

// However many machines guess.
TEST_F(Email, ACodeIsHardlyGuessedInADay) {
    EmailCodes codes;
    int guesses = 0;
    for (int minute = 0; minute < 24 * 60; minute += 16)
        for (int i = 0; i < 20; ++i) {
            const auto machine = fmt::format("{}.{}", minute, i);
            const auto time = now.load() + std::chrono::minutes(minute);
            if (codes.Issue(mail, machine, time).empty()) continue;
            for (int guess = 0; guess < 10; ++guess, ++guesses) codes.IsRight(mail, "none", machine, time);
        }
    EXPECT_LE(guesses, 1300);
}

TEST_F(Email, ANewNameIsPaidOnce) {
    auto mio = Register("Mio");
    mio.Ask(Operations::ChangeUsername({"Mio_7"}));
    const auto again = mio.Ask(Operations::ChangeUsername({"Mio_7"}));
    EXPECT_EQ(again.Account.Username, "Mio_7");
    const auto credits = GameDatabase::First<CurrencyTypes>().Credits;
    EXPECT_EQ(mio.Ask(Operations::GetGameData()).GameData.Wallet.CurrencyBundle.AmountOf(credits), 20);
    // The capitals of one's own name are nobody else's.
    EXPECT_EQ(mio.Ask(Operations::ValidateUsername({"MIO_7"})).ValidationResult, UsernameValidationResult::Valid);
    EXPECT_EQ(mio.Ask(Operations::ChangeUsername({"MIO_7"})).Account.Username, "MIO_7");
    EXPECT_EQ(mio.FailureOf(Operations::ChangeUsername({"Mio_9"})), "insufficient_funds");
}

}  // namespace
