/*
 * Builds the race HUD and keeps its rows of position displays in order. The builder wraps plain
 * value functions into display configs, and Instantiate clones the builder's template, or else the
 * common one, and runs Setup on the copy. Setup makes one row for each position config and
 * arranges them without animation. From then on Update lets the rows glide in each frame, but
 * sorts them anew only when the debounce timer has run out. A change at the top plays the winner
 * or loser animation of the rows concerned.
 */
#include "hud/RaceHudScreen.h"

#include "contracts/ContractColorSet.h"
#include "engine/core/Time.h"
#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "foundation/MathUtility.h"
#include "foundation/StringUtility.h"
#include "hud/widgets/ActivityTitle.h"
#include "hud/widgets/GivingUp.h"
#include "hud/widgets/RaceInfoDisplay.h"
#include "hud/widgets/RaceNotificationDisplay.h"
#include "hud/widgets/RacePositionDisplay.h"
#include "hud/widgets/TrackingProblemDisplay.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(RaceHudScreen);

RaceHudScreenBuilder& RaceHudScreenBuilder::WithLapsInfoDisplay(std::function<int()> currentLapIndex,
                                                                std::function<int()> totalLaps) {
    // Copies both functions into the config, since the parameters are gone by the time it is
    // asked.
    LapsInfoDisplay = RaceInfoDisplayConfig::Visible([=] {
        const int total = totalLaps();
        // The index counts from 0: 0 of 3 gives "1/3", and 3, past the last lap, is held at "3/3".
        // The total is read once so that both numbers agree; it must not be negative, or the
        // bounds of clamp are reversed.
        return fmt::format("{}/{}", std::clamp(currentLapIndex() + 1, 0, total), total);
    });
    return *this;
}
RaceHudScreenBuilder& RaceHudScreenBuilder::WithTimeInfoDisplay(std::function<TimeSpan()> valueProvider) {
    TimeInfoDisplay = RaceInfoDisplayConfig::OfTime(std::move(valueProvider));
    return *this;
}
RaceHudScreenBuilder& RaceHudScreenBuilder::WithDistanceInfoDisplay(std::function<float()> distanceProvider) {
    DistanceInfoDisplay = RaceInfoDisplayConfig::OfDistance(std::move(distanceProvider));
    return *this;
}
RaceHudScreenBuilder& RaceHudScreenBuilder::WithMarkersInfoDisplay(std::function<int()> value,
                                                                   std::function<int()> maxValue) {
    // Shows the value as it comes, without the + 1 and the limits that laps have.
    MarkersInfoDisplay = RaceInfoDisplayConfig::Visible([=] { return fmt::format("{}/{}", value(), maxValue()); });
    return *this;
}
RaceHudScreen& RaceHudScreenBuilder::Instantiate() const { return RaceHudScreen::Instantiate(*this); }

RaceHudScreen& RaceHudScreen::Instantiate(const RaceHudScreenBuilder& builder) {
    const auto& original = builder.Template ? *builder.Template : CommonTemplates::Ui().RaceHudScreen.Get();
    return InstancingStage::Instantiate(original, [&](RaceHudScreen& screen) { screen.Setup(builder); });
}

void RaceHudScreen::Setup(const RaceHudScreenBuilder& builder) {
    auto& givingUp = *_forfeitButton->Owner().GetComponent<GivingUp>();
    givingUp.Car = builder.CarManager;
    // Listens to the confirmation and not to the button itself, so one press alone does not
    // forfeit.
    givingUp.OnConfirmed.Add(this, [this] { OnForfeit(); });
    _trackingProblemValueProvider = builder.TrackingProblemValueProvider;
    _trackingProblemDisplay->PointAlong(builder.WayBackProvider);
    _activityType->Setup(*builder.RaceDefinition->RaceType);
    _lapsInfoDisplay->Setup(builder.LapsInfoDisplay);
    _timeInfoDisplay->Setup(builder.TimeInfoDisplay);
    _distanceInfoDisplay->Setup(builder.DistanceInfoDisplay);
    _markersInfoDisplay->Setup(builder.MarkersInfoDisplay);
    _contractColorSet->Apply(builder.ContractColor);

    // The template only serves to be copied and must not show up as a row.
    _racePositionDisplayTemplate->Owner().SetActive(false);
    for (const auto& config : builder.PositionDisplays)
        InstancingStage::InstantiateUiTemplate(*_racePositionDisplayTemplate, [&](RacePositionDisplay& display) {
            display.Setup(config);
            _positionDisplayInstances.emplace_back(&display);
        });
    // Comes after the loop, since it arranges the rows that exist by then.
    SortAndArrangeDisplays(true);
    _notification->Follow(builder.NotificationController);
}

void RaceHudScreen::Update() {
    SortAndArrangeDisplays(false);
    // Without a provider the tracking display and the hiding of the rows are left alone; the
    // sorting above goes on regardless.
    if (!_trackingProblemValueProvider) return;
    _trackingProblemDisplay->SetTrackingProblem(_trackingProblemValueProvider());
    _hidePositionDisplays.SetState(_trackingProblemDisplay->IsShowing());
}

// Between two new orders the rows only glide to their places.
void RaceHudScreen::SortAndArrangeDisplays(bool init) {
    _debounceTimer -= Time::DeltaTime();
    const bool allowPositionChange = init || _debounceTimer <= 0;
    // A share of 1 puts a row straight in its place. The gliding uses unscaled time, unlike the
    // timer above, so it goes on when game time is slowed.
    const float share = init ? 1 : MathUtility::GetLerpOverTime(_speedToMoveDisplays, Time::UnscaledDeltaTime());
    for (int row = 0; const auto& display : _positionDisplayInstances) {
        display->UpdateUi(allowPositionChange);
        auto& rectangle = *display->Owner().GetComponent<RectTransform>();
        // With a spacing of 80, the third row goes to y -160. These places follow the order from
        // before the sort below, so a new order starts to show in the next frame.
        const Vec2 place{0, -_spaceBetweenDisplays * float(row++)};
        rectangle.SetAnchoredPosition(glm::mix(rectangle.AnchoredPosition(), place, share));
    }
    if (!allowPositionChange) return;
    _debounceTimer = _positionDebounceTime;

    const auto before = _positionDisplayInstances;
    // Stable, so that rows with the same position index keep their order instead of swapping at
    // each sort.
    std::ranges::stable_sort(_positionDisplayInstances, {}, &RacePositionDisplay::CurrentPositionIndex);
    for (std::size_t row = 0; row < before.size(); ++row) {
        const auto& display = *_positionDisplayInstances[row];
        // If A, B, C becomes B, A, C, then B comes from row 1 and A from row 0, and both are
        // reported. C is still in row 2 and is passed over.
        const auto rowBefore = std::size_t(std::ranges::find(before, _positionDisplayInstances[row]) - before.begin());
        if (init) {
            const auto& look = row == 0 ? display.Winner : display.Loser;
            look->Play();
            look->Complete(false);
        } else if (row != rowBefore) {
            D::Log("{} Changed position to {}", display.Name(), StringUtility::Ordinal(int(row) + 1));
            ShowLead(display, rowBefore == 0, row == 0);
        }
    }
}

void RaceHudScreen::ShowLead(const RacePositionDisplay& display, bool hadIt, bool hasIt) const {
    // Only the first place counts: a move from third to second plays nothing.
    if (hadIt == hasIt) return;
    (hasIt ? display.Loser : display.Winner)->Complete(false);
    (hasIt ? display.Winner : display.Loser)->Play();
}
