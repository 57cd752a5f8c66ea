// The first drive for tools/picture: "lessons", in a place.
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/services/Folders.h"
#include "engine/showcase/Showcase.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/storage/LocalJsonStorage.h"
#include "shell/exhibits/SampleClient.h"
#include "tutorial/GameplayTutorialProcessTester.h"
#include "ui/BlackoutScreen.h"
#include "world/sound/MusicPlayer.h"
#include "world/sound/SoundController.h"

// Registered while statics are initialised. Sound and music are set up before the tester runs,
// because the process asks for both instances as soon as it starts.
static const bool AreLessonsShown = Showcase::Add("lessons", [](this auto, std::string, Pose) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    SampleClient();
    SoundController::Setup(LocalJsonStorage(Folders::TemporaryCache()));
    MusicPlayer::Setup();
    auto& tester = SceneObject::Create("Tester").AddComponent<GameplayTutorialProcessTester>();
    tester.GameplayTutorialProcess = &InstantiateAsset<GameplayTutorialProcess>("tutorial/driving");
    // Not awaited, because the lessons go on for as long as somebody plays. The exhibit is ready
    // as soon as the black screen has gone, which the wait below looks for.
    tester.Run().Forget();
    const auto* cover = BlackoutScreen::Instance();
    co_await WaitWhile([cover] { return cover->Showing() || cover->Transitioning(); });
});
