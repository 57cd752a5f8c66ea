// The part of the garage that opens builds which others have shared, and takes them over.
#include "foundation/InstancingStage.h"
#include "garage/GarageProcess.h"
#include "garage/builds/BuildViewScreen.h"
#include "garage/builds/CopyBuildScreen.h"
#include "shell/UiHelper.h"
#include "ui/LoadingIndicator.h"

static RuntimeSetupCleanUpScope ShowLoading() {
    return LoadingIndicator::Instance()->ShowScope({}, LoadingIndicatorFeature::FullScreenLoadingIndicator);
}

Task<GarageProcess::BaseNavReq> GarageProcess::Do(LoadBuildShareNavReq request, CancelToken ct) {
    BuildShareDto share;
    const auto load = [&]() -> Task<> {
        const auto loading = ShowLoading();
        share = co_await _gameServerClient->GetBuildShare(request.ShareId, ct);
    };
    if (!co_await UiHelper::TryOrTell(load(), ct)) co_return HomeNavReq{};
    co_return ViewBuildShareNavReq{share};
}

Task<GarageProcess::BaseNavReq> GarageProcess::Do(ViewBuildShareNavReq request, CancelToken ct) {
    {
        const auto loading = ShowLoading();
        _state->SetCar(request.BuildShare.CarBuild);
        co_await _state->WaitUntilCarSpawned({}, ct);
    }
    const auto result = co_await BuildViewScreen::Show(request.BuildShare, _state, ct);
    if (result == BuildViewScreen::Result::CopyBuild) co_return CopyBuildNavReq{request.BuildShare};
    co_return HomeNavReq{};
}

Task<GarageProcess::BaseNavReq> GarageProcess::Do(CopyBuildNavReq request, CancelToken ct) {
    const Completion<BaseNavReq> answer;
    co_return co_await WithScopes([=, this](AsyncScopes& scopes) {
        auto& screen = scopes.Add(CopyBuildScreen::Instantiate(request.BuildShare.CarBuild, _gameServerClient, _state));
        screen.OnBackClicked.Add(this, [=] { answer.TrySet(ViewBuildShareNavReq{request.BuildShare}); });
        screen.OnSelectionChange.Add(this, [this](const auto& build) { _state->SetCar(build); });
        screen.OnNextClicked.Add(this, [=, this](const auto& build) { CustomiseWith(build, answer, ct).Forget(); });
        _state->SetCar(screen.Selection());
        return Attach(answer.Get(), ct);
    });
}

// There is room for work on one car only.
Task<bool> GarageProcess::MayReplaceWork(CancelToken ct) {
    return UiHelper::RequestConfirmation({.Title = TextOf(_localizations.ResumeCustomisationTitle),
                                          .Body = TextOf(_localizations.ReplaceCustomisationBody),
                                          .Ok = TextOf(_localizations.ReplaceCustomisationButton)},
                                         UiHelper::Safe::Cancel, UiHelper::DialogTheme::Warning, ct);
}

// The copy becomes unfinished work on the car that gets it: there the player sees what it costs.
Task<> GarageProcess::CustomiseWith(CarBuild build, Completion<BaseNavReq> answer, CancelToken ct) {
    auto& session = _state->CustomisationSessionFileHandle();
    if (session.Data.HasChanges() && !co_await MayReplaceWork(ct)) co_return;
    const auto begin = [&]() -> Task<> {
        const auto loading = ShowLoading();
        co_await _gameServerClient->SetCarAsActive(&Player().GetCar(build.CarDefinition), ct);
        session.Data.StartCustomising(ActiveBuild());
        session.Data.UpdateBuild(build);
        session.Save();
    };
    if (co_await UiHelper::TryOrTell(begin(), ct)) answer.TrySet(CustomiseNavReq{});
}
