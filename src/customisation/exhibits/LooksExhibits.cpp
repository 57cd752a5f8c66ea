// The editors of the car's looks for tools/picture, in the garage with the sample player's car: "looks/wheels",
// "looks/rims" and so on, as listed below.
#include "customisation/CustomisationExhibit.h"
#include "customisation/badges/CarBadgesScreen.h"
#include "customisation/neons/EditNeonsComponentScreen.h"
#include "customisation/neons/NeonsHomeScreen.h"
#include "customisation/paint/PaintScreen.h"
#include "customisation/stance/StanceHomeScreen.h"
#include "customisation/stance/StanceSelectScreens.h"
#include "customisation/wheels/CaliperColorScreen.h"
#include "customisation/wheels/RimsScreen.h"
#include "customisation/wheels/TiresScreen.h"
#include "customisation/wheels/WheelsHomeScreen.h"
#include "customisation/wheels/WheelsPaintHomeScreen.h"
#include "engine/scene/Scenes.h"

namespace {

using Client = Ref<GameServerClient>;
using State = Ref<GarageState>;

// The axles have different tyres, and the wheels three colours.
CarBuild WithUnlikeWheels(CarBuild build) {
    auto& wheels = build.Wheels;
    wheels.SetTiresLinked(false);
    wheels.SetTires({GameDatabase::Lookup<TireDefinition>("tyre_rope")}, false);
    auto paint = wheels.FrontPaint();
    paint.SetSpokeRimLinked(false);
    paint.SetSpokePaint({GameDatabase::Lookup<PaintFinishDefinition>("rim_metallic"), Colour::FromHex(0xC2A14A)});
    paint.SetRimPaint({GameDatabase::Lookup<PaintFinishDefinition>("rim_solid"), Colour::FromHex(0x2A2C30)});
    paint.SetCaliperColor(Colour::FromHex(0xB3202C));
    wheels.SetPaint(paint, true);
    return build;
}

template<class Screen, class... Own>
auto Showing(TemplateReference<Screen> UiTemplates::* original, Own... own) {
    return [=](Client client, State state) {
        CustomisationScreen::Open(CommonTemplates::Ui().*original, client, state, own...);
    };
}

template<class Finishes>
void ShowPaint(Client client, State state) {
    const auto& finishes = GameDatabase::First<Finishes>().All();
    CustomisationScreen::Open(CommonTemplates::Ui().PaintScreen, client, state, finishes.front()->ApplicationType,
                              state->CustomisationSessionFileHandle().Data.ModifiedBuild->BasePaint, finishes);
}

// With an item's id, that one is tapped.
bool Add(const char* name, ShowInGarage open, std::string_view item = {}) {
    return AddCustomisationExhibit(std::string("looks/") + name, [=](Client client, State state) {
        auto& session = state->CustomisationSessionFileHandle().Data;
        session.UpdateBuild(WithUnlikeWheels(*session.ModifiedBuild));
        state->SetCar(*session.ModifiedBuild);
        open(client, state);
        for (const auto* entry : Scenes::FindAll<EarnableItemListEntry>())
            if (entry->EarnableDefinition() && entry->EarnableDefinition()->GetId() == item) entry->OnClick();
    });
}

const bool AreShown = Add("paint", ShowPaint<BodyPaintFinishTypes>) &&
                      Add("paint/custom", ShowPaint<BodyPaintFinishTypes>, "paint_custom") &&
                      Add("paint/wheels", ShowPaint<WheelPaintFinishTypes>, "rim_pearl") &&
                      Add("wheels", Showing(&UiTemplates::WheelsHomeScreen)) &&
                      Add("wheels/paint", Showing(&UiTemplates::WheelsPaintHomeScreen, true)) &&
                      Add("callipers", Showing(&UiTemplates::CaliperColorScreen, true)) &&
                      Add("rims", Showing(&UiTemplates::RimsScreen, true)) &&
                      Add("rims/spinner", Showing(&UiTemplates::RimsScreen, false), "wheel_carousel") &&
                      Add("tyres", Showing(&UiTemplates::TiresScreen, true), "tyre_white") &&
                      Add("stance", Showing(&UiTemplates::StanceHomeScreen)) &&
                      Add("suspension", Showing(&UiTemplates::SuspensionSelectScreen), "susp_low") &&
                      Add("camber", Showing(&UiTemplates::CamberSelectScreen), "camber_neg_s") &&
                      Add("neons", Showing(&UiTemplates::NeonsHomeScreen)) &&
                      Add("neons/layout", Showing(&UiTemplates::EditNeonLayoutsScreen), "neon_full") &&
                      Add("neons/off", Showing(&UiTemplates::EditNeonLayoutsScreen), "neon_off") &&
                      Add("neons/pulse", Showing(&UiTemplates::EditNeonPulseStyleScreen), "pulse_breathe") &&
                      Add("neons/colours", Showing(&UiTemplates::EditNeonDualColorStyleScreen), "dual_split") &&
                      Add("badges", Showing(&UiTemplates::CarBadgesScreen));

}  // namespace
