#include "customisation/CustomisationProcess.h"
#include "customisation/neons/EditNeonsComponentScreen.h"
#include "customisation/neons/NeonsHomeScreen.h"

using Process = CustomisationProcess;

Task<Process::BaseNavReq> Process::Do(NeonsHomeNavReq, CancelToken ct) {
    switch (co_await ResultOf(Open(CommonTemplates::Ui().NeonsHomeScreen), ct)) {
        using enum NeonsHomeScreen::Result;
        case Layout:
            co_return NeonLayoutNavReq{};
        case PulseStyle:
            co_return NeonPulseStyleNavReq{};
        case DualColorStyle:
            co_return NeonDualColorStyleNavReq{};
        case Back:
            break;
    }
    co_return HomeNavReq{};
}

Task<Process::BaseNavReq> Process::Do(NeonLayoutNavReq, CancelToken ct) {
    return DoNeonComponentScreen(Open(CommonTemplates::Ui().EditNeonLayoutsScreen), ct);
}
Task<Process::BaseNavReq> Process::Do(NeonPulseStyleNavReq, CancelToken ct) {
    return DoNeonComponentScreen(Open(CommonTemplates::Ui().EditNeonPulseStyleScreen), ct);
}
Task<Process::BaseNavReq> Process::Do(NeonDualColorStyleNavReq, CancelToken ct) {
    return DoNeonComponentScreen(Open(CommonTemplates::Ui().EditNeonDualColorStyleScreen), ct);
}

Task<Process::BaseNavReq> Process::DoNeonComponentScreen(EditNeonsComponentScreen& screen, CancelToken ct) {
    MarkAsSeen(screen.ItemDefinitions());
    const Completion<> done;
    screen.OnNeonsChange.Add(this, [this](const CarNeons& neons) { Preview().OverrideNeons(neons); });
    screen.OnApplyClick.Add(this, [=, this](const CarNeons& neons) {
        Apply([&](CarBuild& build) { build.Neons = GameDatabase::First<CarBuildDefaults>().CleanNeonValues(neons); });
        done.TrySet();
    });
    co_await UntilDone(&screen, done, ct);
    co_return NeonsHomeNavReq{};
}
