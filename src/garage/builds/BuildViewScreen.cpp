#include "garage/builds/BuildViewScreen.h"

#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "model/ChatSettings.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "ui/CommonTemplates.h"
#include "ui/texts/CommonLocalization.h"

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
    const auto& sharer = buildShare.SharedBy;
    _sharedByText->SetText(FormatText(
        TextOf(_sharedByFormatted),
        GameDatabase::First<ChatSettings>().PrepareUsernameForDisplay(sharer.Username, sharer.Flair, std::nullopt)));
    _statsViewsText->SetText(fmt::format("{}", buildShare.ViewCount));
    _statsSharedTimeAgoText->SetText(GameDatabase::First<CommonLocalization>().DateAndTime.LocalizePointInTime(
        buildShare.CreatedAt, LocalizedPointInTimeFormat::PresetOnlyTimeTillOrSince()));
    PlayIntro();
}

Task<> BuildViewScreen::PreDisposeDestroyAsync() {
    _headerShowReq = {};
    return AnimatedScreen::PreDisposeDestroyAsync();
}
