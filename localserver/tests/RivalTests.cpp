// Whom players meet in races.
#include "gamedata/items/CarItems.h"
#include "localserver/races/Rivals.h"
#include "localserver/storage/Schema.h"
#include "localserver/tests/ServerFixture.h"
#include "localserver/tests/ServerPlayer.h"
#include "model/RaceScore.h"

namespace {

constexpr auto Medium = ContractDifficulty::Medium;

class RivalsAtServer : public ServerFixture {
protected:
    // Somebody of the house for every third percent of strength, in the player's car.
    RivalsAtServer() {
        for (const auto& race : {sprint, drift})
            for (int percent = 40; percent <= 100; percent += 3) {
                const float score = RaceScore::Of(RaceScore::TypeOf(*race), float(percent) / 100, Best);
                ghosts.Add({Uuid::Random(), "", "House", race, build, score, score, {}, Best}, now);
            }
    }

    // As strong a rival as the house says.
    float Meet(const Ref<RaceDefinition>& race, ContractDifficulty difficulty = Medium) {
        auto& entry = notes.Entries.emplace_back("code", race->GetId(), "nibbet");
        rival = *rivals.Choose({}, notes, entry, build, difficulty, now);
        return entry.RivalStrength;
    }
    void End(float strength, bool gaveUp = false) {
        const auto type = RaceScore::TypeOf(*rival.race);
        const float score = RaceScore::Of(type, strength, Best);
        rivals.Notice(notes, notes.Entries.back(), build,
                      {!gaveUp && !RaceScore::IsAhead(type, rival.score, score), gaveUp, score}, now);
    }
    float MeetAfter(const std::vector<float>& drives, const Ref<RaceDefinition>& race, ContractDifficulty difficulty) {
        notes = {};
        notes.TimeStrengths = drives;
        return Meet(race, difficulty);
    }

    static constexpr float Best = 1000;
    const Ref<RaceDefinition> sprint = Find<RaceDefinition>("race_tidewall_dash"),
                              drift = Find<RaceDefinition>("race_ropewalk_drift");
    const CarBuild build = CarBuild::Stock(Find<CarDefinition>("nibbet"));
    ServerDatabase database{Folder() + "/rivals"};
    GhostBook ghosts{database};
    Rivals rivals{ghosts};
    ServerNotes notes;
    Ghost rival;
};

TEST_F(RivalsAtServer, AreAsStrongAsThePlayerIsInEightDrivesOfTen) {
    EXPECT_NEAR(Meet(sprint), 0.66f, 0.02f);  // nobody knows a newcomer
    for (const auto& race : {sprint, drift}) {
        EXPECT_NEAR(MeetAfter({0.9f}, race, Medium), 0.9f * 0.97f, 0.02f);
        EXPECT_NEAR(MeetAfter({0.9f, 0.5f, 0.8f, 0.8f, 0.8f, 0.9f}, race, Medium), 0.8f, 0.02f);
        EXPECT_LT(MeetAfter({0.4f}, race, Medium), 0.45f);
    }
    // The second kind is judged by itself once it is known.
    notes.PointStrengths = {0.6f};
    notes.TimeStrengths = {0.9f};
    EXPECT_NEAR(Meet(drift), 0.6f, 0.03f);
    EXPECT_NEAR(Meet(sprint), 0.87f, 0.03f);
}

// Faster in a race for time, with more points in one for points.
TEST_F(RivalsAtServer, AreStrongerInHardContracts) {
    for (const auto& race : {sprint, drift}) {
        const auto type = RaceScore::TypeOf(*race);
        std::vector<float> scores;
        for (const auto difficulty : {ContractDifficulty::Easy, Medium, ContractDifficulty::Hard}) {
            float sum = 0;
            for (float strength = 0.6f; strength < 0.9f; strength += 0.005f) {
                MeetAfter(std::vector(8, strength), race, difficulty);
                sum += rival.score;
            }
            scores.push_back(sum);
        }
        EXPECT_TRUE(RaceScore::IsAhead(type, scores[2], scores[1]));
        EXPECT_TRUE(RaceScore::IsAhead(type, scores[1], scores[0]));
    }
}

TEST_F(RivalsAtServer, ComeAgainAfterANarrowDefeat) {
    notes.TimeStrengths = std::vector(8, 0.77f);
    const float met = Meet(sprint);
    const auto winner = rival.id;
    End(met - 0.002f);
    for (int i = 0; i < 2; ++i) {
        Meet(sprint);
        EXPECT_EQ(rival.id, winner);
        End(met - 0.002f);
    }
    // Elsewhere others wait, and here too once the winner is beaten or far too strong.
    Meet(drift);
    EXPECT_NE(rival.id, winner);
    End(0.5f);
    for (int i = 0; i < 8; ++i) Meet(sprint), End(0.5f);
    EXPECT_LT(Meet(sprint), met * 0.8f);
}

TEST_F(RivalsAtServer, AreWeakerForThoseWhoGiveUp) {
    notes.TimeStrengths = std::vector(8, 0.8f);
    const float met = Meet(sprint);
    for (int i = 0; i < 4; ++i) End(0, true), Meet(sprint);
    EXPECT_LT(Meet(sprint), met * 0.96f);
}

// One three times as high frightens beginners, however slow its driver is.
TEST_F(RivalsAtServer, DriveCarsLikeThePlayers) {
    const auto grand = CarBuild::Stock(Find<CarDefinition>("yorune"));
    const float slow = RaceScore::Of(ScoreType::Time, 0.38f, Best);
    ghosts.Add({Uuid::Random(), "", "House", sprint, grand, slow, slow, {}, Best}, now);
    MeetAfter(std::vector(8, 0.38f), sprint, Medium);
    EXPECT_EQ(rival.build.CarDefinition, build.CarDefinition);

    // One of the next class counts as stronger: whoever has just given up would take it for a punishment.
    const auto next = CarBuild::Stock(Find<CarDefinition>("skerrel"));
    const float level = RaceScore::Of(ScoreType::Time, 0.6f * 0.95f, Best);
    for (int i = 0; i < 9; ++i) ghosts.Add({Uuid::Random(), "", "House", sprint, next, level, level, {}, Best}, now);
    MeetAfter(std::vector(8, 0.6f), sprint, Medium);
    End(0, true);
    Meet(sprint);
    EXPECT_EQ(rival.build.CarDefinition, build.CarDefinition);
}

// Filed before the server looked at their cars.
TEST_F(RivalsAtServer, AreNotThoseInCarsThatNobodyCanShow) {
    const auto before = Meet(sprint);
    const auto endless = ServerPlayer::Endless(build);
    for (int i = 0; i < 3; ++i)
        ghosts.Add({Uuid::Random(), "", "House", sprint, endless, rival.score, rival.score, {}, Best}, now);
    for (int i = 0; i < 20; ++i) EXPECT_NEAR(Meet(sprint), before, 0.04f);
}

// A player's strength is that of the drive, not of the car.
TEST_F(RivalsAtServer, FollowTheCar) {
    auto full = build;
    full.InstalledUpgradeDefinitions = CarItems::GetAllCompatibleItems<UpgradeDefinition>(*build.CarDefinition);
    ghosts.Add({Uuid::Random(), "", "House", sprint, full, 900, 900, {}, 800}, now);
    EXPECT_NEAR(*ghosts.BestOf(*sprint, build), 1000, 0.1f);
    EXPECT_NEAR(*ghosts.BestOf(*sprint, full), 800, 0.1f);
    full.InstalledUpgradeDefinitions = {Find<UpgradeDefinition>("tier_street_intake")};  // a fifth of the way
    EXPECT_NEAR(*ghosts.BestOf(*sprint, full), 960, 0.1f);
    EXPECT_TRUE(ghosts.BestOf(*sprint, CarBuild::Stock(Find<CarDefinition>("yorune"))));
}

}  // namespace
