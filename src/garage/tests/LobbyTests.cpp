// Which lobby the next cruise joins.
#include "engine/controls/InputField.h"
#include "engine/services/Clipboard.h"
#include "garage/lobby/SelectCruiseLobbyTypeScreen.h"
#include "garage/tests/GarageFixture.h"

namespace {

// Opens the lobby screen by itself, without a garage around it. The tests put a code into
// GameplaySettings beforehand and read the player's choice back from there.
class LobbyChoice : public ContractsFixture {
protected:
    Task<> Open(const std::string& code = "") { return SelectCruiseLobbyTypeScreen::Show(client, code, {}); }
    static SelectCruiseLobbyTypeScreen& Screen() { return *Scenes::FindFirst<SelectCruiseLobbyTypeScreen>(); }
    static void Press(const char* button) {
        for (auto* each : Scenes::FindAll<QvrButtonBase>())
            if (each->Owner().Name() == button) return each->OnClick()();
        throw std::runtime_error(std::string("There is no button ") + button);
    }
};

}  // namespace

TEST_F(LobbyChoice, EveryChoiceIsKeptAtOnce) {
    GameplaySettings::SetLobbyCode("GULL-42");
    // The task is kept, because the test ends by waiting for DONE to close the screen.
    const auto closed = Open();
    EXPECT_TRUE(FindText("GULL-42"));
    Choose("Private lobby");
    EXPECT_TRUE(GameplaySettings::UseLobbyCode());
    Choose("Random lobby");
    EXPECT_FALSE(GameplaySettings::UseLobbyCode());
    Choose("DONE");
    Wait(closed);
}

TEST_F(LobbyChoice, WhoInvitesFriendsMeetsThem) {
    GameplaySettings::SetLobbyCode("GULL-42");
    Open().Forget();
    // Sharing chooses the private lobby, and the player then goes back to a random one. The second
    // round shows that another invitation chooses it again.
    for (int invitations = 0; invitations < 2; ++invitations) {
        App::Pump(60);
        Press("Share");
        Until([] { return GameplaySettings::UseLobbyCode(); });
        EXPECT_TRUE(FindText("Link copied"));
        Choose("Random lobby");
        EXPECT_FALSE(GameplaySettings::UseLobbyCode()) << "the choice stays the player's";
    }
    // Without a server there is no link to send, so the choice has to stay where the last round
    // left it, at the random lobby.
    real->server.reset();
    GameplaySettings::SetLobbyCode("GULL-43");
    Press("Share");
    Choose("OK");
    EXPECT_FALSE(GameplaySettings::UseLobbyCode()) << "nobody has got the code";
}

TEST_F(LobbyChoice, ANewCodeChoosesThePrivateLobby) {
    GameplaySettings::SetLobbyCode("GULL-42");
    Open().Forget();
    App::Pump(60);
    Press("Edit");
    App::Pump(60);
    Scenes::FindFirst<InputField>()->SetText(" no rth ");
    // The field tidies the text itself: the outer spaces of " no rth " go and the inner one
    // becomes a hyphen.
    Until([] { return Scenes::FindFirst<InputField>()->Text() == "no-rth"; });
    Choose("Use code");
    Until([] { return GameplaySettings::UseLobbyCode(); });
    EXPECT_EQ(GameplaySettings::LobbyCode(), "no-rth");
    EXPECT_TRUE(FindText("no-rth"));
}

TEST_F(LobbyChoice, TheCodeNeedsNoMouse) {
    Devices::SetPresent(DeviceKind::Keyboard, true);
    GameplaySettings::SetLobbyCode("GULL-42");
    Open().Forget();
    App::Pump(60);
    Press("Edit");
    App::Pump(60);
    // The text arrives without a click into the field and is added to the code already there, so
    // GULL-42 becomes GULL-420.
    Devices::WriteText("0");
    App::Pump();
    Key("<Keyboard>/enter");
    Until([] { return GameplaySettings::LobbyCode() == "GULL-420"; });
    App::Pump(60);
    Press("Edit");
    App::Pump(60);
    Key("<Keyboard>/escape");
    App::Pump(60);
    EXPECT_FALSE(Scenes::FindFirst<InputField>());
    EXPECT_TRUE(Scenes::FindFirst<SelectCruiseLobbyTypeScreen>()) << "only the dialog went";
}

// Friends send it. One that no lobby has would keep the player out of all of them.
TEST_F(LobbyChoice, ACodeFromALinkIsAskedFor) {
    // A malformed code is refused with a message before any question about joining, and the screen
    // stays usable behind it.
    const auto wrong = Open("<b>7</b>");
    Until([] { return FindText("That is not a lobby code."); });
    Choose("OK");
    Choose("DONE");
    Wait(wrong);
    EXPECT_FALSE(GameplaySettings::UseLobbyCode());
    Open("GULL-42").Forget();
    Choose("Join lobby GULL-42?");
    // Asking alone must not change the setting; the code and the choice are taken over after Yes.
    EXPECT_FALSE(GameplaySettings::UseLobbyCode());
    Choose("Yes");
    Until([] { return GameplaySettings::UseLobbyCode(); });
    EXPECT_EQ(GameplaySettings::LobbyCode(), "GULL-42");
    App::Pump(60);
    Press("Share");
    Until([] { return FindText("Link copied"); });
    // The copied link ends in the code just joined, so whoever follows it is led to the same
    // lobby.
    EXPECT_TRUE(Clipboard::Text().ends_with("GULL-42"));
}
