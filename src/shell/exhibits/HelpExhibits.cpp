// Teska and the help panels for tools/picture: "talk" offers answers, "talk/right" and "talk/left" point at a button
// there, "help/Drifting" opens that help.
#include "engine/assets/Template.h"
#include "engine/showcase/Showcase.h"
#include "engine/ui/Canvas.h"
#include "gamedata/GameDatabase.h"
#include "shell/InstructionalPanelsScreen.h"
#include "shell/TutorialDialogueScreenBuilder.h"

namespace {

LocalizedString* Text(const char* name) { return Assets::LoadNow<TextGroup>("texts/Tutorial").Find(name); }

// A screen with a button to press, on one side.
RectTransform& PlayButton(bool isRight) {
    auto& screen = SceneObject::Create("Screen");
    screen.AddComponent<Canvas>();
    screen.AddComponent<CanvasScaler>();
    auto& button = Instantiate(Assets::LoadNow<Template>("ui/kit/MainButton").Root(), &screen);
    auto& place = *button.GetComponent<RectTransform>();
    place.SetInset(isRight ? RectEdge::Right : RectEdge::Left, 56, 340);
    place.SetInset(RectEdge::Bottom, 36, 112);
    return place;
}

const bool IsTeskaShown = Showcase::Add("talk", [](this auto, std::string, Pose) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    TutorialDialogueScreenBuilder::Create(Text("NiceWork")->ToString())
        .AddOptions({Text("Intro_go")})
        .AddOption(std::make_shared<TutorialDialogueOption>(Text("Intro_skip")->ToString(), true))
        .Show()
        .Forget();
});

const std::vector<std::string> Sides{"left", "right"};
const bool IsTeskaPointing = Showcase::Add({"talk/", Sides}, [](this auto, std::string side, Pose) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    TutorialDialogueScreenBuilder::Create(Text("Map")->ToString())
        .WithHotspot(PlayButton(side == "right"))
        .WithBlackout(false, false)
        .Show()
        .Forget();
});

const std::vector<std::string> HelpNames{
    "Complexity", "Contracts",   "Cruise",      "Decals",     "Drifting",  "Driving",    "Layers", "Nitro",
    "circuit",    "driftattack", "driftsprint", "drifttrial", "driftzone", "markerhunt", "sprint", "sprinttrial"};
const bool IsHelpShown = Showcase::Add({"help/", HelpNames}, [](this auto, std::string key, Pose) -> Task<> {
    const auto& help = Assets::LoadNow<Template>("ui/help/" + key).Root();
    InstructionalPanelsScreen::Show(help.GetComponent<InstructionalPanelsScreen>(), true).Forget();
    co_return;
});

}  // namespace
