// Who may ask the server, and what it answers before and after somebody signs in.
#include "engine/services/Build.h"
#include "localserver/tests/ServerFixture.h"

using namespace testing;

namespace {

using Access = ServerFixture;

TEST_F(Access, AnybodyLearnsWhoServesThem) {
    Start();
    auto game = Visit();
    EXPECT_EQ(game.Ask(Operations::GetServerUtcNow()).UtcNow, now.load());
    const auto details = game.Ask(Operations::GetGameServerDetailsForBuild(SemVer(Build::Version())));
    EXPECT_FALSE(details.MaintenanceState.Allowed);
    EXPECT_EQ(details.PlatformDownloads.size(), 4u);
    const auto isLetIn = [&](const SemVer& build) {
        return game.Ask(Operations::ValidateBuildVersion(build)).Compatibility == VersionCompatibility::Compatible;
    };
    EXPECT_TRUE(isLetIn(SemVer(Build::Version())));
    EXPECT_FALSE(isLetIn(SemVer("0.1.0")));  // cannot read this content
    // Each answer names the server; that name stays when it starts again.
    Start();
    EXPECT_EQ(Visit().Ask(Operations::GetGameServerDetails()).GameServerDetails.Name, details.GameServerName);
}

TEST_F(Access, GuestsGetAWorldToPlayIn) {
    Start();
    auto mio = Register("Mio_7");
    const auto session = mio.Ask(Operations::StartNewSession());
    EXPECT_EQ(session.Account.Username, "Mio_7");
    EXPECT_FALSE(session.Credentials.HasEmail);
    const auto& progress = session.GameData;
    EXPECT_TRUE(progress.Wallet.CurrencyBundle.HasSameContents(GameDatabase::First<MetagameData>().StartingCurrency));
    EXPECT_EQ(progress.DailyMissions.Missions.size(), 3u);
    EXPECT_GT(progress.DailyMissions.EndAt, now.load());
    EXPECT_EQ(progress.Milestones.size(), 23u);
    EXPECT_TRUE(progress.Player.ActiveGarageDefinition);

    // All of that is there again after the server was away, and a new session ends the old one.
    Start();
    auto again = Visit();
    again.transport->SetPlayerAuthorization(mio.transport->AuthToken());
    EXPECT_EQ(again.Ask(Operations::StartNewSession()).GameData.DailyMissions.EndAt, progress.DailyMissions.EndAt);
    again.transport->SetActiveSessionId(session.SessionId);
    EXPECT_EQ(again.FailureOf(Operations::GetAccount()), "signed_in_elsewhere");
}

TEST_F(Access, ATokenOpensOneAccountOnly) {
    Start();
    auto mio = Register("Mio"), tess = Register("Tess");
    EXPECT_EQ(tess.Ask(Operations::GetAccount()).Account.Username, "Tess");
    EXPECT_TRUE(mio.Ask(Operations::ValidateLoginToken({mio.transport->AuthToken()})).Valid);

    // An account can be deleted, and its token then still says goodbye everywhere.
    mio.Ask(Operations::DeleteAccount());
    EXPECT_EQ(mio.FailureOf(Operations::GetAccount()), "login_unknown");
    mio.Ask(Operations::LogoutAll());
    EXPECT_FALSE(mio.Ask(Operations::ValidateLoginToken({mio.transport->AuthToken()})).Valid);
    EXPECT_EQ(Visit().FailureOf(Operations::GetGameData()), "login_unknown");
    EXPECT_EQ(tess.Ask(Operations::GetAccount()).Account.Username, "Tess");

    // Neither what is logged nor what is stored gives a token away.
    for (const auto& line : Lines()) EXPECT_THAT(line, Not(HasSubstr(tess.transport->AuthToken())));
    server.reset();
    EXPECT_THAT(Files::Read(options.dataFolder + "/server.sqlite"), Not(HasSubstr(tess.transport->AuthToken())));
}

TEST_F(Access, ProgressHasOneServerAtATime) {
    Start();
    EXPECT_THROW(LocalServer{options}, std::runtime_error);
    EXPECT_NE(Register("Mio").Ask(Operations::StartNewSession()).SessionId, "");
}

TEST_F(Access, NamesFollowTheRules) {
    Start();
    auto game = Register("Mio");
    const std::pair<const char*, UsernameValidationResult> names[] = {
        {"Tess", UsernameValidationResult::Valid},
        {"Al", UsernameValidationResult::TooShort},
        {"Seventeen_letters", UsernameValidationResult::TooLong},
        {"a'; --", UsernameValidationResult::ContainsInvalidCharacters},
        {"Admin", UsernameValidationResult::ContainsDisallowedPhrase},
        {"mIO", UsernameValidationResult::NotUnique}};
    for (const auto& [name, result] : names)
        EXPECT_EQ(Visit().Ask(Operations::ValidateUsername({name})).ValidationResult, result) << name;
    EXPECT_EQ(Visit().FailureOf(Operations::RegisterAsGuest({"mio", Language::English})), "username_taken");
    EXPECT_EQ(Visit().FailureOf(Operations::RegisterAsGuest({"!", Language::English})), "username_invalid");
}

}  // namespace
