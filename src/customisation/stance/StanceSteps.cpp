#include "customisation/CustomisationProcess.h"
#include "customisation/stance/StanceHomeScreen.h"
#include "customisation/stance/StanceSelectScreens.h"
#include "gamedata/GameDatabase.h"

REGISTER_TYPE(SuspensionSelectScreen);
REGISTER_TYPE(CamberSelectScreen);

using Process = CustomisationProcess;

Task<Process::BaseNavReq> Process::Do(StanceHomeNavReq, CancelToken ct) {
    switch (co_await ResultOf(Open(CommonTemplates::Ui().StanceHomeScreen), ct)) {
        using enum StanceHomeScreen::Result;
        case Back:
            co_return HomeNavReq{};
        case Suspension:
            co_return SuspensionNavReq{};
        case Camber:
            co_return CamberNavReq{};
    }
    throw std::out_of_range("result");
}

Task<Process::BaseNavReq> Process::Do(SuspensionNavReq, CancelToken ct) {
    auto& screen = Open(CommonTemplates::Ui().SuspensionSelectScreen);
    MarkAsSeen(GameDatabase::GetAllElements<SuspensionDefinition>());
    co_await Edit(
        &screen, screen.OnSelectionChange, screen.OnInstallClick,
        [](CarBuild& build, const auto& suspension) { build.Stance.SuspensionDefinition = suspension; },
        [this](const CarBuild& trial) { Preview().OverrideSuspension(trial.Stance.SuspensionDefinition); }, ct);
    co_return StanceHomeNavReq{};
}

Task<Process::BaseNavReq> Process::Do(CamberNavReq, CancelToken ct) {
    auto& screen = Open(CommonTemplates::Ui().CamberSelectScreen);
    MarkAsSeen(GameDatabase::GetAllElements<CamberDefinition>());
    co_await Edit(
        &screen, screen.OnSelectionChange, screen.OnInstallClick,
        [](CarBuild& build, const auto& camber) { build.Stance.CamberDefinition = camber; },
        [this](const CarBuild& trial) { Preview().OverrideCamber(trial.Stance.CamberDefinition); }, ct);
    co_return StanceHomeNavReq{};
}
