/*
 * Tests the picture behind the startup: which one each start shows, and that the loading indicator
 * keeps clear of the logos. The fixture registers a small blank texture for each player's photo,
 * and the tests recognise a picture by its credit line.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "app/EnvironmentSetupBackgroundScreen.h"
#include "engine/services/Folders.h"
#include "gamedata/tests/TestDatabase.h"
#include "ui/LoadingIndicator.h"
#include "ui/tests/ViewFixture.h"

namespace {

class StartupPicture : public ViewFixture {
protected:
    static constexpr std::array Players = {"Hexabel", "Quillan", "Saffi", "Tarnhook"};
    static std::string KeyOf(std::string player) {
        // Setting bit 32 makes an ASCII capital small, as 'S' (83) becomes 's' (115). It suits
        // names that begin with a letter.
        player[0] |= 32;
        return "pictures/loading/" + player;
    }
    void SetUp() override {
        ViewFixture::SetUp();
        Folders::Set(folder, folder, folder);
        for (const char* player : Players)
            Assets::Add(KeyOf(player), Object::New<Texture>(TextureShape{.width = 32, .height = 18}));
    }
    void TearDown() override {
        // The base goes first, so the pictures stay registered while the views are taken down.
        ViewFixture::TearDown();
        for (const char* player : Players) Assets::Remove(KeyOf(player));
        std::filesystem::remove_all(folder);
    }
    std::string folder = std::filesystem::temp_directory_path() / ("startup-" + std::to_string(getpid()));
    LogLines log;
};

TEST_F(StartupPicture, EachStartShowsTheNextOne) {
    std::vector<std::string> seen;
    // Eight starts make two rounds of the four pictures.
    for (int start = 0; start < 8; ++start) {
        auto& screen = Make<EnvironmentSetupBackgroundScreen>("ui/app/StartupBackground");
        for (const char* player : Players)
            if (FindText(std::string("Photo by ") + player)) seen.emplace_back(player);
        // Removes the screen, whose credit line would otherwise be found again in the next start.
        screen.Dispose();
    }
    ASSERT_EQ(seen.size(), 8u);
    // The first round may come in any order but must show each picture once; the second has to
    // repeat that order.
    const std::vector round(seen.begin(), seen.begin() + 4);
    EXPECT_THAT(round, testing::UnorderedElementsAreArray(Players));
    EXPECT_EQ(std::vector(seen.begin() + 4, seen.end()), round);
}

TEST_F(StartupPicture, NothingLoadsOverTheLogos) {
    auto& screen = Make<EnvironmentSetupBackgroundScreen>("ui/app/StartupBackground");
    const auto loading = LoadingIndicator::Instance()->ShowScope("Roads");
    screen.PlayLogoSequence();
    int frames = 0;
    // The limit of 600 frames keeps a sequence that does not end from hanging the test.
    for (; screen.IsLogosBeingShown() && frames < 600; ++frames) {
        App::Pump();
        // Asked again after the pump, because that frame may have ended the logos, and then the
        // indicator may appear.
        if (screen.IsLogosBeingShown()) EXPECT_FALSE(FindText("Roads"));
    }
    // Proves that the logos were up for a while, without which the loop would have checked
    // nothing.
    EXPECT_GT(frames, 30);
    App::Pump(180);
    EXPECT_TRUE(FindText("Roads"));
}

}  // namespace
