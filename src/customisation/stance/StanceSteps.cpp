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

template<class Item>
Task<> Process::EditStance(ItemSelectScreen<Item>& screen, Ref<Item> CarStance::* part,
                           void (ICarOverrideController::*show)(const Ref<Item>&), CancelToken ct) {
    MarkAsSeen(GameDatabase::GetAllElements<Item>());
    return Edit(
        &screen, screen.OnSelectionChange, screen.OnInstallClick,
        [=](CarBuild& build, const Ref<Item>& item) { build.Stance.*part = item; },
        [=, this](const CarBuild& trial) { (Preview().*show)(trial.Stance.*part); }, ct);
}

Task<Process::BaseNavReq> Process::Do(SuspensionNavReq, CancelToken ct) {
    auto& screen = Open(CommonTemplates::Ui().SuspensionSelectScreen);
    co_await EditStance(screen, &CarStance::SuspensionDefinition, &ICarOverrideController::OverrideSuspension, ct);
    co_return StanceHomeNavReq{};
}

Task<Process::BaseNavReq> Process::Do(CamberNavReq, CancelToken ct) {
    auto& screen = Open(CommonTemplates::Ui().CamberSelectScreen);
    co_await EditStance(screen, &CarStance::CamberDefinition, &ICarOverrideController::OverrideCamber, ct);
    co_return StanceHomeNavReq{};
}
