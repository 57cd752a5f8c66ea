#include "backend/QvrFirebase.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/Time.h"
#include "engine/frame/App.h"
#include "gamedata/tests/TestDatabase.h"

namespace {
class QvrFirebaseTests : public testing::Test {
protected:
    QvrFirebaseTests() : folder(std::filesystem::temp_directory_path() / ("firebase-" + std::to_string(getpid()))) {
        std::filesystem::create_directories(folder);
        App::Reset();
    }
    ~QvrFirebaseTests() override {
        QvrFirebase::Deactivate();
        PushMessages::Fetcher = [] { return Finished(std::string()); };
        App::Reset();
        std::filesystem::remove_all(folder);
    }
    void Activate(bool analytics) { QvrFirebase::Activate(LocalJsonStorage(folder), analytics, {}).Result(); }
    const std::filesystem::path folder;
    const LogLines log;
};

TEST_F(QvrFirebaseTests, ReportsWhileItIsOnAndWanted) {
    int events = 0;
    const auto counting = Analytics::OnEvent.Subscribe([&](const auto&, const auto&) { ++events; });
    QvrFirebase::LogEvent("off");
    Activate(false);
    QvrFirebase::LogEvent("not wanted");
    EXPECT_EQ(events, 0);
    Activate(true);
    QvrFirebase::LogEvent("on", "item_id", "tyre");
    QvrFirebase::SetUserId("a1");
    EXPECT_EQ(events, 1);
    EXPECT_EQ(Analytics::Current().userId, "a1");
    EXPECT_EQ(Analytics::Current().consents, (std::map<ConsentType, bool>{{ConsentType::AnalyticsStorage, true},
                                                                          {ConsentType::AdStorage, false},
                                                                          {ConsentType::AdUserData, false},
                                                                          {ConsentType::AdPersonalisation, false}}));
    QvrFirebase::Deactivate();
    QvrFirebase::LogEvent("off again");
    EXPECT_EQ(events, 1);
    EXPECT_FALSE(Analytics::Current().hasApp);
}

TEST_F(QvrFirebaseTests, TheGameAsksForMessagesOnce) {
    EXPECT_EQ(QvrFirebase::GetPushPermissionState(), PushPermissionState::Unknown);
    Activate(false);
    EXPECT_EQ(QvrFirebase::GetPushPermissionState(), PushPermissionState::NeedToAsk);
    EXPECT_FALSE(QvrFirebase::GetPushToken({}).Result().IsAvailable());  // nobody can send this machine any
    EXPECT_EQ(QvrFirebase::GetPushPermissionState(), PushPermissionState::Blocked);
    Activate(false);
    EXPECT_FALSE(QvrFirebase::CanAskForPushPermission());  // it remembers
}

TEST_F(QvrFirebaseTests, AskersShareOneFetchWhichIsTriedAgain) {
    Activate(false);
    int fetches = 0;
    PushMessages::Fetcher = [&]() -> Task<std::string> {
        if (++fetches < 3) throw std::runtime_error("no network");
        co_return "device";
    };
    const auto first = QvrFirebase::GetPushToken({}), second = QvrFirebase::GetPushToken({});
    App::Pump(20, 0.1);
    EXPECT_EQ(first.Result().TokenData, "device");
    EXPECT_EQ(second.Result().TokenData, "device");
    const int sofar = fetches;
    QvrFirebase::GetPushToken({}).Result();
    EXPECT_EQ(fetches, sofar);
    PushMessages::Fetcher = [&]() -> Task<std::string> { throw std::runtime_error("no network"); };
    const auto refreshed = QvrFirebase::RefreshPushToken({});
    App::Pump(30, 0.1);
    EXPECT_TRUE(refreshed.IsDone());
    EXPECT_EQ(std::ranges::count(log.lines, "Retrying..."), 2 + 3);
}

TEST_F(QvrFirebaseTests, ATokenStaysWithTheActivationThatAskedForIt) {
    Activate(false);
    std::vector<Completion<std::string>> fetches(4);  // each asker fetches twice: for the permission and for itself
    PushMessages::Fetcher = [&, fetch = 0]() mutable { return fetches[std::size_t(fetch++)].Get(); };
    const auto early = QvrFirebase::GetPushToken({});
    Activate(false);
    const auto late = QvrFirebase::GetPushToken({});
    fetches[0].TrySet("old"), fetches[2].TrySet("old");
    ASSERT_TRUE(early.IsDone() && !late.IsDone());
    EXPECT_FALSE(early.Result().IsAvailable());
    fetches[1].TrySet("new"), fetches[3].TrySet("new");
    EXPECT_EQ(late.Result().TokenData, "new");
}

}  // namespace
