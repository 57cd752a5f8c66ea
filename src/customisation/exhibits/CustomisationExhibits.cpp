// The work on a car for tools/picture: "customise/home", "customise/home/paint", "customise/slots", "customise/mods",
// "customise/mods/locked", "customise/mods/new", "customise/upgrades", "customise/checkout".
#include "customisation/CustomisationExhibit.h"
#include "customisation/checkout/CheckoutScreen.h"
#include "customisation/home/CustomiseHomeScreen.h"
#include "customisation/parts/ModSelectScreen.h"
#include "customisation/parts/SlotSelectScreen.h"
#include "customisation/parts/UpgradeScreen.h"
#include "engine/scene/Scenes.h"
#include "gamedata/GameDatabase.h"
#include "model/OwnedItems.h"
#include "shell/HeaderBar.h"
#include "store/CheckoutButton.h"

template<class... Id>
static CarBuild With(const CarBuild& build, const Id*... ids) {
    return OwnedItems::ApplyEarnablesToCarBuild(build, {GameDatabase::Lookup<CarEarnableDefinition>(ids)...});
}

bool AddCustomisationExhibit(std::string name, ShowInGarage show) {
    return AddGarageExhibit(std::move(name), [show](auto client, auto state) {
        auto& session = state->CustomisationSessionFileHandle().Data;
        session.StartCustomising(client->GameData().ActiveCar()->Build());
        session.UpdateBuild(With(*session.InitialBuild, "yorune_front_lip", "paint_metallic"));
        state->SetCar(*session.ModifiedBuild);
        static auto changes = HeaderBar::Instance()->CreateDynamicContentGroup();
        changes.AddContent(CheckoutButton::Instantiate(session));
        show(client, state);
    });
}

namespace {

void ShowMods(const Ref<GameServerClient>& client, const Ref<GarageState>& state, const char* mod) {
    const Ref selection = GameDatabase::Lookup<ModDefinition>(mod);
    const auto& build = *state->CustomisationSessionFileHandle().Data.ModifiedBuild;
    state->SetCar(With(build, mod));
    ModSelectScreenBuilder::Create(build.CarDefinition, client, state)
        .WithModsForSlot(selection->PrimarySlot())
        .WithInitialSelection(selection)
        .Instantiate();
}

void ChangeAllAboutWheels(CarWheels& wheels) {
    auto rims = wheels.RearRims();
    rims.WheelDefinition = GameDatabase::Lookup<WheelDefinition>("wheel_carousel");
    wheels.SetRimsLinked(false);
    wheels.SetRims(rims, false);
    wheels.SetTires({GameDatabase::Lookup<TireDefinition>("tyre_white")}, true);
    auto paint = wheels.FrontPaint();
    auto spokes = paint.SpokePaint();
    spokes.Color = {0, 0, 1, 1};
    paint.SetSpokePaint(spokes);
    paint.SetCaliperColor({1, 0, 0, 1});
    wheels.SetPaint(paint, true);
}

const bool AreShown =
    AddCustomisationExhibit("customise/home",
                            [](auto client, auto state) { CustomiseHomeScreen::Show(client, state, {}).Forget(); }) &&
    AddCustomisationExhibit("customise/home/paint",
                            [](auto client, auto state) {
                                CustomiseHomeScreen::Show(client, state, {}).Forget();
                                for (auto* button : Scenes::FindAll<QvrButton>())
                                    if (button->Owner().Name() == "Paint") button->OnClick()();
                            }) &&
    AddCustomisationExhibit("customise/slots",
                            [](auto client, auto state) { SlotSelectScreen::Instantiate(client, state); }) &&
    AddCustomisationExhibit("customise/mods",
                            [](auto client, auto state) { ShowMods(client, state, "yorune_spoiler_wing"); }) &&
    AddCustomisationExhibit("customise/mods/locked",
                            [](auto client, auto state) { ShowMods(client, state, "yorune_hood_scoop"); }) &&
    AddCustomisationExhibit("customise/mods/new",
                            [](auto client, auto state) {
                                ModSelectScreenBuilder::Create(client->GameData().ActiveCar()->CarDefinition, client,
                                                               state)
                                    .WithModList({GameDatabase::Lookup<ModDefinition>("yorune_spoiler_wing"),
                                                  GameDatabase::Lookup<ModDefinition>("yorune_front_lip")})
                                    .Instantiate();
                            }) &&
    AddCustomisationExhibit("customise/upgrades",
                            [](auto client, auto state) { UpgradeScreen::Instantiate(client, state); }) &&
    AddCustomisationExhibit("customise/checkout", [](auto client, auto state) {
        auto& session = state->CustomisationSessionFileHandle().Data;
        auto build = With(*session.ModifiedBuild, "yorune_spoiler_wing", "tier_crown_diff", "susp_slam", "neon_ends",
                          "wheel_dish");
        std::erase_if(build.InstalledUpgradeDefinitions,
                      [](const auto& upgrade) { return upgrade->GetId() == "tier_crown_intake"; });
        ChangeAllAboutWheels(build.Wheels);
        build.Badges.SetFrontBadges(false);
        build.DecalLayers.push_back({.DecalDefinition = &GameDatabase::First<DecalDefinition>(), .Scale = Vec3{1}});
        session.UpdateBuild(build);
        CheckoutScreen::Instantiate(client, state);
    });

}  // namespace
