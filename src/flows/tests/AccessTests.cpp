/*
 * Plays through signing in against a local server, pressing, typing and reading labels as a player
 * would. SignIn returns a task that goes on while the test answers its dialogs, and Wait then
 * takes the result or the exception. Calling phone.Begin again is a new start of the game on the
 * same folder, which shows what a device remembers.
 */
#include "flows/AccessProcess.h"
#include "flows/tests/FlowFixture.h"

namespace {

class Access : public FlowFixture {
protected:
    Task<Owned<SessionClients>> SignIn(Device& device, CancelToken ct = {}) {
        background = &Make<EnvironmentSetupBackgroundScreen>("ui/app/StartupBackground");
        return AccessProcess::Run(background, device.client, ct);
    }
    std::string Player() const { return phone.client->Account().Username(); }
    // Into the field that waits for it.
    static void Write(const std::string& text) {
        // Nothing is tapped here: the text goes to whatever has the focus, so the dialog needs
        // these frames to open and take it.
        App::Pump(60);
        Devices::WriteText(text);
        App::Pump(3);
        // Down and up again, or the next Write would find Enter still held.
        for (const float value : {1.0f, 0.0f}) {
            Devices::Write("<Keyboard>/enter", value);
            App::Pump();
        }
    }
    Ref<EnvironmentSetupBackgroundScreen> background;
};

TEST_F(Access, GuestsComeBackWithoutBeingAsked) {
    const auto signIn = SignIn(phone);
    Press("PLAY AS GUEST");
    EXPECT_FALSE(background->Owner().ActiveSelf());
    Press("OK");
    Type("Al");
    See("At least 3 characters");
    // The space at the end does not count, as the name arrives as Mio_7. Type empties the field
    // first, so nothing is left of Al.
    Type("Mio_7 ");
    See("That one is free");
    Press("Join in");
    Wait(signIn);
    EXPECT_EQ(Player(), "Mio_7");
    EXPECT_TRUE(background->Owner().ActiveSelf());

    // A new start on the same folder. No button is pressed this time, so the saved login has to be
    // enough.
    phone.Begin(server->server->Uri());
    Wait(SignIn(phone));
    EXPECT_EQ(Player(), "Mio_7");
}

TEST_F(Access, OnlyAnotherLoginEndsALogin) {
    const std::filesystem::path data = server->options.dataFolder, book = data / "server.sqlite";
    // The server is ended before its database is copied, so that no write falls into the copy. A
    // name serves only once, for copy_file throws if the file is there.
    const auto stop = [&](const char* copy) {
        server->server.reset();
        std::filesystem::copy_file(book, data / copy);
    };
    const auto startWith = [&](const char* copy) {
        server->server.reset();
        std::filesystem::copy_file(data / copy, book, std::filesystem::copy_options::overwrite_existing);
        server->Start();
        phone.Begin(server->server->Uri());
    };
    stop("older");
    startWith("older");
    Wait(phone.client->RegisterAsGuest("Mio"));
    // Taken while the server still runs. After the stop nobody answers there, so signing in throws
    // HttpError, and the login must survive that.
    const auto uri = server->server->Uri();
    stop("newer");
    phone.Begin(uri);
    EXPECT_THROW(Wait(SignIn(phone)), HttpError);

    const auto readWhy = [&] {
        See("This server does not know your login any more.");
        Press("OK");
        See("PLAY AS GUEST");
    };
    startWith("older");
    auto visit = CancelOnDisposeCts::Create();
    const auto turnedAway = SignIn(phone, visit.Token());
    readWhy();
    visit.Cancel();
    EXPECT_THROW(Wait(turnedAway), Cancelled);
    // This book knows Mio again. Reading the notice and leaving has not cost the phone its login,
    // so it gets in without being asked.
    startWith("newer");
    Wait(SignIn(phone));
    EXPECT_EQ(Player(), "Mio");

    startWith("older");
    const auto signIn = SignIn(phone);
    readWhy();
    Press("PLAY AS GUEST");
    Press("OK");
    Type("Teska");
    Press("Join in");
    Wait(signIn);
    // Here a new guest was made after the notice, and that login has taken the place of the old
    // one.
    phone.Begin(server->server->Uri());
    Wait(SignIn(phone));
    EXPECT_EQ(Player(), "Teska");
}

TEST_F(Access, DamagedLoginsAreTold) {
    Wait(phone.client->RegisterAsGuest("Mio"));
    Files::Save(folder / "secrets", "noise");
    phone.Begin(server->server->Uri());
    const auto signIn = SignIn(phone);
    See("The logins on this device are damaged. If your account has an e-mail address, log in with it and play on.");
    Press("OK");
    See("PLAY AS GUEST");
}

TEST_F(Access, WhoHasAnEmailPlaysOnAnyMachine) {
    const auto signIn = SignIn(phone);
    Press("Register with e-mail");
    Type("Ada");
    Type("ada@GMIAL.com", 1);
    Press("Register");
    Press("Did you mean gmail.com?");
    Press("Continue");
    Type("000000");
    Press("Confirm");
    See("That code is not right.");
    Press("OK");
    See("0");
    Type(server->CodeFor("ada@gmail.com"));
    Press("Confirm");
    Wait(signIn);
    EXPECT_EQ(Player(), "Ada");
    EXPECT_TRUE(phone.client->Credentials().HasEmail());

    Device laptop{folder / "laptop"};
    laptop.Begin(server->server->Uri());
    const auto again = SignIn(laptop);
    Press("Log in with e-mail");
    Type("ada@gmail.com");
    Press("Log in");
    See("Type the code");
    Type(server->CodeFor("ada@gmail.com"));
    Press("Confirm");
    Wait(again);
    EXPECT_EQ(laptop.client->Account().Username(), "Ada");
}

TEST_F(Access, WhoTypesNeedsNoMouse) {
    const auto signIn = SignIn(phone);
    Press("Register with e-mail");
    See("Make it yours");
    // No field is tapped: the first must have the focus by itself, and Enter must lead on to the
    // address and then send both.
    Write("Ada");
    Write("ada@harbour.example");
    Press("Continue");
    See("Type the code");
    Write(server->CodeFor("ada@harbour.example"));
    Wait(signIn);
    EXPECT_EQ(Player(), "Ada");
}

TEST_F(Access, AnUnknownAddressLeadsToANewAccount) {
    const auto signIn = SignIn(phone);
    Press("Log in with e-mail");
    Type("tess.k@harbour.example");
    Press("Log in");
    See("Nobody by that address");
    Press("OK");
    See("tessk");  // what a name may have of it
    Press("Cancel");
    See("PLAY AS GUEST");
    // Cancel leads back to the first choice and not out of signing in.
    EXPECT_FALSE(signIn.IsDone());
}

}  // namespace
