#include "customisation/badges/CarBadgesScreen.h"

#include "customisation/CustomisationProcess.h"
#include "gamedata/GameDatabase.h"
#include "model/metagame/MetagameData.h"

REGISTER_TYPE(CarBadgeToggle);
REGISTER_TYPE(CarBadgesScreen);

void CarBadgeToggle::Setup(const std::vector<CarBadgeAnchor*>& allCarBadgeAnchors, const CarBadges& initialBadges) {
    _toggle->SetState(initialBadges.IsEnabled(_badgeLocation), true);
    _toggle->OnToggle.Add(this, [this](bool isOn) { OnToggle(_badgeLocation, isOn); });
    _noBadgesOnCarHint->SetActive(
        !std::ranges::count(allCarBadgeAnchors, _badgeLocation, &CarBadgeAnchor::EvaluatedLocation));
}

void CarBadgesScreen::Setup() {
    Frame(_cameraOffset);
    _badges = Build().Badges;
    const auto anchors = Anchors();
    for (const auto& toggle : _badgeToggles) {
        toggle->Setup(anchors, _badges);
        toggle->OnToggle.Add(this, [this](CarBadgeLocation location, bool isOn) { Toggle(location, isOn); });
    }
    _carMissingBadgesExplainer->SetActive(
        !std::ranges::all_of(_badgeToggles, [](const auto& toggle) { return toggle->AnyBadgesOnCarInThisLocation(); }));
    _applyButton->CurrencyDisplay->SetCurrencyBundle(GameDatabase::First<MetagameData>().BadgeChangeCost);
    _applyButton->Button->OnClick().Add(this, [this] { OnApplyClicked(_badges); });
    Appear();
}

std::vector<CarBadgeAnchor*> CarBadgesScreen::Anchors() const {
    const auto car = _garageState->GetCar();
    return car ? car->Owner().GetAllInChildren<CarBadgeAnchor>(true) : std::vector<CarBadgeAnchor*>();
}

void CarBadgesScreen::Toggle(CarBadgeLocation location, bool isOn) {
    _badges.SetEnabled(location, isOn);
    OnBadgesChange(_badges);
    if (!isOn) return;
    for (auto* anchor : Anchors())
        if (anchor->EvaluatedLocation() == location) anchor->RevealAnimation();
}

Task<CustomisationProcess::BaseNavReq> CustomisationProcess::Do(BadgesNavReq, CancelToken ct) {
    co_await _garageState->WaitUntilCarSpawned({}, ct);
    auto& screen = Open(CommonTemplates::Ui().CarBadgesScreen);
    co_await Edit(
        &screen, screen.OnBadgesChange, screen.OnApplyClicked,
        [](CarBuild& build, const CarBadges& badges) { build.Badges = badges; },
        [this](const CarBuild& trial) { Preview().OverrideBadges(trial.Badges); }, ct);
    co_return HomeNavReq{};
}
