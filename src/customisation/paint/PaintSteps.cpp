#include "customisation/CustomisationProcess.h"
#include "customisation/paint/PaintScreen.h"
#include "gamedata/GameDatabase.h"

Task<CustomisationProcess::BaseNavReq> CustomisationProcess::Do(BasePaintNavReq, CancelToken ct) {
    const auto& finishes = GameDatabase::First<BodyPaintFinishTypes>().All();
    auto& screen = Open(CommonTemplates::Ui().PaintScreen, _paintBodyTitle, Build().BasePaint, finishes);
    MarkAsSeen(finishes);
    co_await Edit(
        &screen, screen.OnPaintChange, screen.OnApplyClick,
        [](CarBuild& build, const Paint& paint) { build.BasePaint = paint; },
        [this](const CarBuild& trial) { Preview().OverrideBasePaint(trial.BasePaint); }, ct);
    co_return HomeNavReq{};
}
