#include "garage/builds/BuildViewScreen.h"

#include "foundation/InstancingStage.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(BuildViewScreen);

Task<BuildViewScreen::Result> BuildViewScreen::Show(BuildShareDto buildShare, Ref<GarageState> garageState,
                                                    CancelToken ct) {
    return WithScopes([=](AsyncScopes& scopes) {
        auto& screen = scopes.Add(
            InstancingStage::InstantiateUi(CommonTemplates::Ui().BuildViewScreen.Get(),
                                           [&](BuildViewScreen& copy) { copy.Setup(buildShare, *garageState); }));
        return screen.OnActionSelected.Next(ct);
    });
}

void BuildViewScreen::Setup(const BuildShareDto& buildShare, GarageState& garageState) {
    _headerShowReq =
        HeaderBarShowRequestBuilder::Create().AddBackHandler([this] { OnActionSelected(Result::Close); }).ShowScope();
    _copyBuildButton->OnClick().Add(this, [this] { OnActionSelected(Result::CopyBuild); });
    garageState.CameraController().OffsetTarget = _offsetTarget;
    _carDetailDisplay->SetupForCarBuild(buildShare.CarBuild);
    ShowShare(buildShare.SharedBy, buildShare.ViewCount, buildShare.CreatedAt);
    PlayIntro();
}

Task<> BuildViewScreen::PreDisposeDestroyAsync() {
    _headerShowReq = {};
    return AnimatedScreen::PreDisposeDestroyAsync();
}
