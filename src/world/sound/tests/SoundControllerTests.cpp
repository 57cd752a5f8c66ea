/*
 * Checks the sound controller with the assets of the content folder, by pumping frames and reading
 * mixer parameters in decibels, where -80 is silence and 0 full volume. The settings lie in a
 * temporary folder that is emptied before and after each test. The content has to be added before
 * Setup, which loads the controller from it.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/assets/Assets.h"
#include "engine/assets/FolderSource.h"
#include "engine/frame/App.h"
#include "engine/services/Folders.h"
#include "world/sound/QvrSnapshotVolume.h"
#include "world/sound/SoundController.h"

namespace {

class TheSoundController : public testing::Test {
protected:
    void SetUp() override {
        App::Reset();
        std::filesystem::remove_all(_folder);
        std::filesystem::create_directories(_folder);
        Assets::AddSource(_content);
        SoundController::Setup(LocalJsonStorage(_folder));
    }
    void TearDown() override {
        App::Reset();
        Assets::RemoveSource(_content.get());
        std::filesystem::remove_all(_folder);
    }
    static SoundController& Controller() { return *SoundController::Instance(); }
    static float Decibels(const char* parameter) { return Controller().Mixer()->GetFloat(parameter); }

    // The process id keeps test runs at the same time out of each other's folder.
    std::string _folder = testing::TempDir() + "duskline-sound-" + std::to_string(getpid());
    std::shared_ptr<AssetSource> _content = MakeFolderSource("content");
};

TEST_F(TheSoundController, ChannelsSoundWhileTheNewestScopeSaysSo) {
    App::Pump(60);
    EXPECT_EQ(Decibels("SfxVolume"), -80) << "nobody has activated it";
    auto active = Controller().ActivateScope(SoundChannels::Sfx);
    App::Pump(60);
    EXPECT_EQ(Decibels("SfxVolume"), 0);
    EXPECT_EQ(Decibels("MusicVolume"), -80);
    auto off = Controller().DeactivateScope(SoundChannels::Sfx | SoundChannels::Ui);
    // Five frames are too few for the whole fade: at a rate of 2, going from 1 to 0 takes half a
    // second.
    App::Pump(5);
    EXPECT_GT(Decibels("SfxVolume"), -80) << "it fades";
    App::Pump(60);
    EXPECT_EQ(Decibels("SfxVolume"), -80);
    // This ends the older scope, whose 1 was already covered by the newer 0.
    active.Dispose();
    App::Pump(60);
    EXPECT_EQ(Decibels("SfxVolume"), -80) << "scopes may end in any order";
    auto again = Controller().ActivateScope(SoundChannels::Sfx);
    off.Dispose();
    App::Pump(60);
    EXPECT_EQ(Decibels("SfxVolume"), 0);
}

TEST_F(TheSoundController, VolumesAreSavedAtOnce) {
    Controller().MusicVolumeController().SetBaseUserVolume(0.25f);
    // Read through a second storage on the same folder, not from the controller's own copy.
    const auto saved = LocalJsonStorage(_folder).LoadOrCreate<SoundController::Settings>("SoundSettings");
    EXPECT_EQ(saved.Data.MusicVolume, 0.25f);
    EXPECT_EQ(saved.Data.UiVolume, 1);
}

// As dialogs of the start do.
TEST_F(TheSoundController, WhatSoundsBeforeTheSetUpCostsNobodyTheirVolumes) {
    // Differs from the default of 0.85, so the checks below can tell this file from a new one.
    Controller().MusicVolumeController().SetBaseUserVolume(0.25f);
    App::Reset();
    Folders::Set(_folder + "/device", _folder + "/cache", _folder);
    // The null clip plays nothing, but Instance makes a controller on the root storage, which has
    // no saved volumes yet.
    SoundController::Instance()->PlayUiSound(nullptr);
    EXPECT_NE(Controller().MusicVolumeController().BaseUserVolume(), 0.25f);
    SoundController::Setup(LocalJsonStorage(_folder));
    EXPECT_EQ(Controller().MusicVolumeController().BaseUserVolume(), 0.25f);
    SoundController::Setup(LocalJsonStorage(_folder + "/device"));
    EXPECT_EQ(Controller().MusicVolumeController().BaseUserVolume(), 0.25f) << "it is set up once";
}

TEST_F(TheSoundController, MufflingAndRegionsHoldSideBySide) {
    auto& yard = SceneObject::Create("yard");
    // The unit cube scaled by 10 reaches 5 to each side of its centre.
    yard.SetLocalScale({10, 10, 10});
    yard.AddComponent<QvrSnapshotVolume>().Snapshot = "Containers";
    auto first = Controller().MuffleScope();
    auto second = Controller().MuffleScope();
    App::Pump(90);
    EXPECT_NEAR(Decibels("MuffleFilter"), 520, 1);
    EXPECT_NEAR(Decibels("MuffleMusic"), 1800, 1);
    EXPECT_NEAR(Decibels("Room"), 0.35f, 0.01f);
    // One of two requests is left, so the filter has to stay where it is.
    first.Dispose();
    App::Pump(90);
    EXPECT_NEAR(Decibels("MuffleFilter"), 520, 1);
    second.Dispose();
    // Switching the object off takes its volume from the active list, and the controller goes back
    // to the snapshot for no region.
    yard.SetActive(false);
    App::Pump(90);
    EXPECT_NEAR(Decibels("MuffleFilter"), 22000, 1);
    EXPECT_NEAR(Decibels("Room"), 0, 0.01f);
}

}  // namespace
