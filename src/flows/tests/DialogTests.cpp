/*
 * Opens the account dialogs and feeds them taps, keys, pasted text and links, then checks the
 * labels on the screen and the result. Show returns a task that ends with the player's answer, so
 * a test acts first and waits after. The validators are tried without a dialog: Field puts one on
 * the canvas, and the test reads its message and whether it is valid.
 */
#include "app/links/InboundLinkManager.h"
#include "backend/StandInTransport.h"
#include "engine/services/Clipboard.h"
#include "flows/AccountDialogs.h"
#include "flows/LobbyCodeValidator.h"
#include "flows/dialogs/AccountValidators.h"
#include "flows/dialogs/EmailCheckDialog.h"
#include "flows/tests/FlowFixture.h"
#include "ui/GlobalBack.h"

namespace {

class Dialogs : public FlowFixture {
protected:
    // A line as the dialogs have it, which somebody checks.
    template<class Validator>
    Validator& Field(const char* key) {
        auto& field = Make(key, &canvas->Owner());
        return *field.GetComponent<Validator>();
    }
};

TEST_F(Dialogs, CodesAreTypedPastedOrComeByALink) {
    const auto entered = VerificationCodeDialogBuilder::Create().WithHelp().Show();
    App::Pump(60);
    EXPECT_FALSE(FindText("Try again"));
    Press("No code?");
    App::Pump(60);
    EXPECT_FALSE(FindText("Still nothing")) << "no page has more help";
    Press("OK");
    App::Pump(60);
    Type("12");
    EXPECT_TRUE(FindText("2"));
    // There are letters before the digits, and two of the digits are full-width; the 9 at the end
    // shows that all of it was read.
    Clipboard::SetText("Code: ４０719");
    Press("Paste");
    EXPECT_TRUE(FindText("9"));
    // The link outdoes what was typed and pasted. It brings seven digits, of which the first six
    // stay: 8031775 becomes 803177.
    EXPECT_TRUE(InboundLinkManager::TryHandleInboundLink("play-qvr://verification-code?code=8031775"));
    EXPECT_TRUE(InboundLinkManager::UnhandledInboundLinks().empty());
    Press("Confirm");
    EXPECT_EQ(Wait(entered).VerificationCode, "803177");

    // No dialog is open to take this link, and the one opened after it does not pick it up: it
    // still counts as unhandled at the end.
    InboundLinkManager::TryHandleInboundLink("play-qvr://verification-code?code=111111");
    const auto again = VerificationCodeDialogBuilder::Create().Show();
    Press("Try again");
    EXPECT_FALSE(Wait(again).Submit);
    EXPECT_EQ(InboundLinkManager::UnhandledInboundLinks().size(), 1u);
}

TEST_F(Dialogs, WrongCodesCanBeCorrected) {
    Devices::SetPresent(DeviceKind::Keyboard, true);
    const auto press = [&](std::initializer_list<const char*> keys) {
        for (const char* key : keys) Key(key);
    };
    const auto write = [&](const char* text) { Devices::WriteText(text), App::Pump(); };
    const auto paste = [&](const char* text) {
        Clipboard::SetText(text);
        // Control is held around the V and let go after it, or it would go along with the keys
        // that follow.
        Devices::Write("<Keyboard>/leftCtrl", 1);
        Key("<Keyboard>/v");
        Devices::Write("<Keyboard>/leftCtrl", 0), App::Pump();
    };
    // The dialog starts with 111111 each time. Typing replaces it whole: 803178, a backspace and a
    // 7 give 803177. Enter on the code as it came sends nothing. A paste replaces what was typed,
    // and one without digits changes nothing. Up on the pad, pressed twice, takes the last digit
    // from 1 to 3.
    const std::pair<std::function<void()>, const char*> ways[] = {
        {[&] { write("803178"), press({"<Keyboard>/backspace"}), write("7"); }, "803177"},
        {[&] { press({"<Keyboard>/enter"}), write("803177"); }, "803177"},
        {[&] { write("12"), paste("Code: 803177"), paste("none"); }, "803177"},
        {[&] { press({"<Gamepad>/dpad/up", "<Gamepad>/dpad/up"}); }, "111113"},
        {[&] { press({"<Gamepad>/dpad/right", "<Gamepad>/dpad/up"}), write("2345"), press({"<Gamepad>/dpad/right"}); },
         "123450"}};
    for (const auto& [correct, code] : ways) {
        const auto entered = VerificationCodeDialogBuilder::Create().WithPrefilledCode("111111", true).Show();
        App::Pump(60);
        correct();
        App::Pump(60);
        // Six digits do not send themselves; it takes the Enter below.
        EXPECT_FALSE(entered.IsDone());
        Key("<Keyboard>/enter");
        EXPECT_EQ(Wait(entered).VerificationCode, code);
    }
}

// A friend's server shows the code to that friend.
TEST_F(Dialogs, WhoGetsNoMailReadsWhomToAsk) {
    // Static, so it holds for later dialogs as well, and the last line sets it back.
    VerificationCodeDialogBuilder::CodesComeByMail = false;
    const auto entered = VerificationCodeDialogBuilder::Create().WithHelp().Show();
    App::Pump(60);
    EXPECT_TRUE(FindText("This server sends no mail. Ask whoever runs it for your six digits."));
    Press("No code?");
    EXPECT_TRUE(FindText("The six digits stand in the terminal in which the server runs."));
    VerificationCodeDialogBuilder::CodesComeByMail = true;
}

TEST_F(Dialogs, EscapeGoesBackAndNoFurther) {
    Devices::SetPresent(DeviceKind::Keyboard, true);
    int heardBehind = 0;
    // Plays the screen behind the dialogs. While one of them is open, Escape must close that one
    // and not be heard here.
    const auto screen = GlobalBack::BackHandlerScope([&] { ++heardBehind; });
    const auto leaves = [&](const auto& answer) {
        App::Pump(60);
        Key("<Keyboard>/escape");
        return Wait(answer);
    };
    EXPECT_FALSE(leaves(EnterEmailDialogBuilder::Create(phone.client).Show()).Submit);
    EXPECT_FALSE(leaves(EnterUsernameDialogBuilder::Create(phone.client).Show()).Submit);
    EXPECT_FALSE(leaves(EmailRegisterDialogBuilder::Create(phone.client).Show()).Submit);
    EXPECT_FALSE(leaves(VerificationCodeDialogBuilder::Create().WithPrefilledCode("123456").Show()).Submit);
    EXPECT_FALSE(leaves(EmailCheckDialog::Show("ada@harbour.example", {})).Proceed);
    EXPECT_EQ(heardBehind, 0);
    App::Pump(60);
    Key("<Keyboard>/escape");
    EXPECT_EQ(heardBehind, 1) << "once it is gone";
}

TEST_F(Dialogs, SlipsInAnAddressAreNoticed) {
    const std::array cases = {std::array{"ada@gmial.com", "gmail.com"}, std::array{"ada@HOTMAIL.com", ""},
                              std::array{"ada@ymail.com", "gmail.com"}, std::array{"ada@harbour.example", ""},
                              std::array{"ada@yahoo.co", "yahoo.com"}};
    for (const auto& [typed, offer] : cases) {
        const auto check = EmailCheckDialog::Show(typed, {});
        App::Pump(60);
        if (*offer) {
            EXPECT_FALSE(FindText("Continue")) << typed;
            Press(std::string("Did you mean ") + offer + "?");
        }
        App::Pump(30);
        // Tap and not Press, which would wait until the button can be pressed: a tap this soon
        // after the question must not count as an answer.
        Tap(MiddleOf(FindText("Continue")->Owner()));
        App::Pump(60);
        EXPECT_FALSE(check.IsDone()) << "Nobody looked at " << typed;
        Press("Continue");
        const auto result = Wait(check);
        EXPECT_TRUE(result.Proceed);
        EXPECT_EQ(result.FinalEmail, *offer ? std::string("ada@") + offer : Culture::Invariant().ToLower(typed));
    }
    const auto check = EmailCheckDialog::Show("ada@gmial.com", {});
    Press("Keep gmial.com");
    Press("Back");
    const auto result = Wait(check);
    EXPECT_FALSE(result.Proceed);
    EXPECT_EQ(result.FinalEmail, "ada@gmial.com");
}

// What it says of every address.
struct MailService final : StandInTransport {
    EmailValidationResult answer;
    int calls = 0;
    Task<> SendCall(ServerCall<RestApiResponse>, const TypeTable&, RestApiResponse& response, CancelToken) override {
        ++calls;
        // Calls of any kind are counted, but only this response gets the answer.
        if (auto* found = dynamic_cast<ValidateEmailResponse*>(&response)) found->ValidationResult = answer;
        co_return;
    }
};

TEST_F(Dialogs, AddressesAreCheckedOnceTheyStandStill) {
    const auto service = std::make_shared<MailService>();
    const auto client = MakeOwned<GameServerClient>(service, LocalJsonStorage(folder), CancelToken());
    auto& validator = Field<EmailValidator>("ui/flows/EmailField");
    validator.Setup(client.get());
    auto& field = *Scenes::FindFirst<InputField>();
    // The service's answer, the message for it and whether the address passes. A wrong format
    // comes before bouncing, as the second case has both. A soft bounce only warns, while a hard
    // one bars the address.
    const std::tuple<EmailValidationResult, const char*, bool> cases[] = {
        {{.ValidFormat = true}, "Looks good", true},
        {{.ValidFormat = false, .Bouncing = true}, "That is not an e-mail address", false},
        {{.ValidFormat = true, .InUse = true}, "Looks good", true},  // only registering minds
        {{.ValidFormat = true, .Bouncing = true, .BounceTypes = {"Soft bounce"}}, "Mail to b may take a while", true},
        {{.ValidFormat = true, .Bouncing = true, .BounceTypes = {"Hard"}}, "Mail to a@b comes back", false}};
    for (const auto& [answer, text, isValid] : cases) {
        service->answer = answer;
        service->calls = 0;
        for (const char* part : {"a", "a@", "a@b "}) {  // in one frame: the wait for more is one of real time
            field.SetText(part);
            // A change of text ends the verdict at once, even if the case before left the field
            // valid.
            EXPECT_FALSE(validator.Valid());
        }
        See(text);
        EXPECT_EQ(validator.Valid(), isValid) << text;
        // Three texts but one call, since the check waits until the typing rests. The space after
        // a@b is gone from the field as well.
        EXPECT_EQ(service->calls, 1);
        EXPECT_EQ(field.Text(), "a@b");
    }
}

TEST_F(Dialogs, LobbyCodesFollowTheirRules) {
    auto& validator = Field<LobbyCodeValidator>("ui/flows/LobbyCodeField");
    validator.Setup();
    // What is typed, what is read and what the field then holds. Outer spaces and dashes go and
    // inner spaces become a dash; full-width signs become plain ones. So "- x -" leaves x, too
    // short by three, while thirteen-and? has 13 characters and hears of its length before its
    // question mark.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {" dock nine ", "Looks good", "dock-nine"},
        {"ｄｏｃｋ　９", "Looks good", "dock-9"},
        {"- x -", "At least 4 characters", "x"},
        {"thirteen-and?", "12 characters at most", "thirteen-and?"},
        {"dock#9", "Only letters, digits and -", "dock#9"}};
    for (const auto& [typed, message, code] : cases) {
        Type(typed);
        See(message);
        EXPECT_EQ(Scenes::FindAll<InputField>()[0]->Text(), code);
        EXPECT_EQ(validator.Valid(), std::string(message) == "Looks good");
    }
}

}  // namespace
