// The livery for tools/picture: "livery" and "livery/empty" show its layers, "livery/drag" one that is being copied,
// "livery/decal" the editor of one of them, "livery/decal/full" that of one of thirty, and "livery/decal/TOOL" a tool
// of it: placing, mixed, effects, colour, decals, packs.
#include "customisation/CustomisationExhibit.h"
#include "customisation/livery/DecalLayerEditScreen.h"
#include "customisation/livery/DecalLayerListScreen.h"
#include "customisation/livery/tools/DecalPickerTools.h"
#include "engine/core/Waits.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "gamedata/GameDatabase.h"

namespace {

DecalLayer Layer(const char* decal, std::uint32_t colour, Vec2 along, Vec2 size, float angle = 0) {
    return {.LayerId = Uuid::Random(),
            .DecalDefinition = GameDatabase::Lookup<DecalDefinition>(decal),
            .Categories = DecalCategory::AnyNonWindow,
            .Color = Colour::FromHex(colour),
            .Position = {-1.2f, along.y, along.x},
            .Rotation = {0, 90, angle},
            .Scale = {size, 2.5f},
            .Mirror = true};
}

// A race number on a disc, flames behind the front wheel.
std::vector<DecalLayer> SampleLayers() {
    return {Layer("dc_stripe", 0xC8FF2E, {-1.4f, 0.42f}, {1.6f, 0.2f}, -4),
            Layer("dc_disc", 0xF5F7FF, {-0.1f, 0.5f}, {0.62f, 0.62f}),
            Layer("dc_n7", 0x0A0F1F, {-0.1f, 0.5f}, {0.3f, 0.5f}),
            Layer("dc_flame", 0xFF7A2E, {0.85f, 0.5f}, {0.45f, 0.75f}, 90)};
}

// Thirty of them, most on the side that is looked at.
std::vector<DecalLayer> ManyLayers() {
    auto layers = SampleLayers();
    while (layers.size() < 30) {
        const float place = float(layers.size()) / 30;
        layers.insert(layers.begin(),
                      Layer("dc_chevron", 0x2E7D6B, {place * 3 - 1.5f, 0.45f}, {0.5f, 0.5f}, place * 360));
    }
    return layers;
}

bool Add(const char* name, std::vector<DecalLayer> (*layers)(), ShowInGarage show) {
    return AddCustomisationExhibit(name, [=](auto client, auto state) {
        client->GameData().Tutorial().SetData({GameDatabase::GetAllElements<TutorialStepDefinition>()});
        auto& session = state->CustomisationSessionFileHandle().Data;
        auto build = *session.ModifiedBuild;
        build.DecalLayers = layers();
        session.UpdateBuild(build);
        state->SetCar(build);
        [](auto client, auto state, auto show) -> Task<> {
            co_await state->WaitUntilCarSpawned();
            show(client, state);
        }(client, state, show)
                                                      .Forget();
    });
}

void ShowList(Ref<GameServerClient> client, Ref<GarageState> state) {
    CustomisationScreen::Open(CommonTemplates::Ui().DecalLayerListScreen, client, state, Uuid());
}

// The second row on its way into the zone for copies.
void ShowDrag(Ref<GameServerClient> client, Ref<GarageState> state) {
    ShowList(client, state);
    []() -> Task<> {
        co_await Delay(0.6, Clock::Unscaled);
        const Vec2 from = Scenes::FindAll<DecalLayerListEntry>()[1]->DraggingPosition();
        const auto& list = Scenes::FindFirst<DecalLayerListScreen>()->Owner();
        Devices::WriteTouch(0, TouchPhase::Began, from);
        co_await DelayFrames(2);
        Devices::WriteTouch(0, TouchPhase::Moved, list.FindChild("Safe/Zones/Copy")->Position());
    }()
                .Forget();
}

void ShowDecal(Ref<GameServerClient> client, Ref<GarageState> state) {
    CustomisationScreen::Open(CommonTemplates::Ui().DecalLayerEditScreen, client, state,
                              state->CustomisationSessionFileHandle().Data.ModifiedBuild->DecalLayers.back(), false);
}

ShowInGarage WithTool(const char* tab, const char* next = nullptr) {
    return [=](auto client, auto state) {
        ShowDecal(client, state);
        auto& screen = *Scenes::FindAll<DecalLayerEditScreen>().front();
        screen.Owner().FindChild(std::string("Safe/Left/") + tab)->template GetComponent<QvrToggle>()->OnClick();
        if (!next) return;
        auto& wanted = *screen.Owner().FindChild(std::string("Safe/Left/") + next);
        if (auto* toggle = wanted.template GetComponent<QvrToggle>()) return toggle->OnClick();
        wanted.template GetComponent<QvrButtonBase>()->OnClick()();
    };
}

const bool AreShown = Add("livery", SampleLayers, ShowList) &&
                      Add(
                          "livery/empty", [] { return std::vector<DecalLayer>(); }, ShowList) &&
                      Add("livery/drag", SampleLayers, ShowDrag) && Add("livery/decal", SampleLayers, ShowDecal) &&
                      Add("livery/decal/full", ManyLayers, ShowDecal) &&
                      Add("livery/decal/placing", SampleLayers, WithTool("PlacingTab")) &&
                      Add("livery/decal/mixed", SampleLayers, WithTool("PlacingTab", "Placing/Surfaces/Mixed")) &&
                      Add("livery/decal/effects", SampleLayers, WithTool("EffectsTab")) &&
                      Add("livery/decal/colour", SampleLayers, WithTool("ColourTab")) &&
                      Add("livery/decal/decals", SampleLayers, WithTool("DecalsTab")) &&
                      Add("livery/decal/packs", SampleLayers, WithTool("DecalsTab", "Decals/Packs"));

}  // namespace
