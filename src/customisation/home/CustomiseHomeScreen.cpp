/*
 * Shows the hub where one kind of change to the car is chosen, and turns the choice into the next
 * navigation request. Show opens the screen and waits for one OnActionSelected, whose value Do
 * maps to a request. Inside the screen, the kind buttons and the way out go through Select, which
 * closes both expandable groups before it raises the event; buying the unlock raises Reload
 * directly. Toggle, CloseGroups and Leave share the two groups' animation states, so a press of
 * back closes an open group before a later one can exit.
 */
#include "customisation/home/CustomiseHomeScreen.h"

#include "customisation/CustomisationProcess.h"
#include "engine/controls/Focus.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/items/DecalDefinition.h"
#include "gamedata/items/PaintFinishDefinition.h"
#include "model/UnlockAllItems.h"
#include "store/UnlockAllItemsScreen.h"

REGISTER_TYPE(CustomiseHomeScreen);

Task<CustomisationProcess::BaseNavReq> CustomisationProcess::Do(HomeNavReq, CancelToken ct) {
    using enum CustomiseHomeScreen::Result;
    switch (co_await CustomiseHomeScreen::Show(_gameServerClient, _garageState, ct)) {
        case Exit:
            co_return ExitNavReq{};
        case Mods:
            co_return SlotSelectNavReq{};
        case Wheels:
            co_return WheelsNavReq{};
        case BasePaint:
            co_return BasePaintNavReq{};
        case Livery:
            co_return DecalLayersNavReq{};
        case Badges:
            co_return BadgesNavReq{};
        case Neons:
            co_return NeonsHomeNavReq{};
        case Stance:
            co_return StanceHomeNavReq{};
        case Upgrades:
            co_return UpgradeNavReq{};
        case Reload:
            // Asks for this same step again, so that after a purchase the marks and the unlock
            // button are worked out anew.
            co_return HomeNavReq{};
    }
    // Each value of Result returns above, so only a number outside the enum gets here.
    throw std::out_of_range("result");
}

Task<CustomiseHomeScreen::Result> CustomiseHomeScreen::Show(Ref<GameServerClient> gameServerClient,
                                                            Ref<GarageState> garageState, CancelToken ct) {
    // The arguments are captured by copy, since the task can go on after this call has returned.
    // The screen belongs to the scopes, not to the caller.
    return WithScopes([=](AsyncScopes& scopes) {
        auto& screen = scopes.Add(Open(CommonTemplates::Ui().CustomisationHomeScreen, gameServerClient, garageState));
        // Next is asked for once: one visit yields one Result.
        return screen.OnActionSelected.Next(ct);
    });
}

void CustomiseHomeScreen::Setup() {
    // Both groups start closed, so the first press of either expand button opens its group.
    _paintExpandAnimationState.InitToState(false);
    _tuningExpandAnimationState.InitToState(false);
    _garageState->CameraController().OffsetTarget = _cameraOffset;
    LinkButtons();
    ShowNewAlerts(*EditedCar().CarNewAlerts);
    // Lack of money alone does not hide the offer; a refusal for some other reason does.
    const auto refusal = ::UnlockAllItems::WhyNot(EditedCar(), _gameServerClient->GameData().Wallet());
    _unlockAllItems->Owner().SetActive(!Refusal::BesidesMoney(refusal));
    Appear(HeaderBarShowRequestBuilder::Create().WithStoreButton().AddBackHandler([this] { return Leave(); }));
}

void CustomiseHomeScreen::LinkButtons() {
    // The handlers outlive this call, so each keeps its own copy of result.
    const auto selects = [this](const Ref<QvrButton>& button, Result result) {
        button->OnClick().Add(this, [this, result] { Select(result); });
    };
    selects(_modsButton, Result::Mods);
    selects(_wheelButton, Result::Wheels);
    selects(_basePaintButton, Result::BasePaint);
    selects(_liveryButton, Result::Livery);
    selects(_badgesButton, Result::Badges);
    selects(_neonsButton, Result::Neons);
    selects(_stanceButton, Result::Stance);
    selects(_upgradesButton, Result::Upgrades);
    _paintExpandButton->OnClick().Add(this,
                                      [this] { Toggle(_paintExpandAnimationState, _tuningExpandAnimationState); });
    _tuningExpandButton->OnClick().Add(this,
                                       [this] { Toggle(_tuningExpandAnimationState, _paintExpandAnimationState); });
    _unlockAllItems->OnClick().Add(this, [this] { UnlockAllItems().Forget(); });
}

void CustomiseHomeScreen::ShowNewAlerts(const CarNewAlerts& alerts) {
    // Body and wheel finishes are both PaintFinishDefinition, so the type alone cannot tell them
    // apart. An item counts when its address is among those of the given list.
    const auto isAnyNewIn = [&](const EnumLike<PaintFinishDefinition>& finishes) {
        return alerts.AnyNewEarnables([&](const auto& item) {
            return std::ranges::any_of(finishes, [&](const auto& each) { return each.Get() == &item; });
        });
    };
    // These three are kept in variables because each feeds two marks: its own button's and that of
    // the group around it.
    const bool basePaint = isAnyNewIn(GameDatabase::First<BodyPaintFinishTypes>());
    const bool livery = alerts.AnyNewEarnablesOfType<DecalPackDefinition>();
    const bool stance =
        alerts.AnyNewEarnablesOfType<SuspensionDefinition>() || alerts.AnyNewEarnablesOfType<CamberDefinition>();
    const bool upgrades = alerts.AnyNewEarnablesOfType<UpgradeDefinition>();

    _modsNewAlert->SetActive(alerts.AnyNewEarnablesOfType<ModDefinition>());
    // One new wheel, tire or wheel finish is enough, as the three share a button.
    _wheelNewAlert->SetActive(alerts.AnyNewEarnablesOfType<WheelDefinition>() ||
                              alerts.AnyNewEarnablesOfType<TireDefinition>() ||
                              isAnyNewIn(GameDatabase::First<WheelPaintFinishTypes>()));
    // The group's mark is the sum of those inside it, so a closed group still tells of something
    // new.
    _paintExpandNewAlert->SetActive(basePaint || livery);
    _basePaintNewAlert->SetActive(basePaint);
    _liveryNewAlert->SetActive(livery);
    _neonsNewAlert->SetActive(alerts.AnyNewEarnablesOfType<NeonLayoutDefinition>() ||
                              alerts.AnyNewEarnablesOfType<NeonPulseStyleDefinition>() ||
                              alerts.AnyNewEarnablesOfType<NeonDualColorStyleDefinition>());
    _tuningNewAlert->SetActive(stance || upgrades);
    _stanceNewAlert->SetActive(stance);
    _upgradesNewAlert->SetActive(upgrades);
}

// One group is open at a time.
void CustomiseHomeScreen::Toggle(IntroOutroAnimationState& group, IntroOutroAnimationState& other) {
    // With paint open, a press on tuning closes paint and opens tuning. A second press on tuning
    // closes it and leaves neither open.
    other.SetState(false);
    group.SetState(!group.Showing());
}

void CustomiseHomeScreen::Select(Result result) {
    // The groups close first, so the focus is already on a button outside them when listeners hear
    // the result.
    CloseGroups();
    OnActionSelected(result);
}

// Keys that were in one go on at its button.
void CustomiseHomeScreen::CloseGroups() {
    const auto close = [](IntroOutroAnimationState& group, const Ref<QvrButton>& button,
                          std::initializer_list<Ref<QvrButton>> inside) {
        // The focus is looked up on the wrapped button, which is what Focus::Select takes as well.
        const auto hasFocus = [](const auto& each) { return each->WrappedButton->HasFocus(); };
        // This comes before the group closes, so that the focus does not stay on a button that is
        // being put away. If the focus is elsewhere, it is left alone.
        if (std::ranges::any_of(inside, hasFocus)) Focus::Select(button->WrappedButton.Get());
        group.SetState(false);
    };
    close(_paintExpandAnimationState, _paintExpandButton, {_basePaintButton, _liveryButton, _badgesButton});
    close(_tuningExpandAnimationState, _tuningExpandButton, {_stanceButton, _upgradesButton});
}

BackAction CustomiseHomeScreen::Leave() {
    // A press that only closes a group returns Ignored and raises no result, so the screen stays.
    // Consumed goes with the exit alone.
    if (_paintExpandAnimationState.Showing() || _tuningExpandAnimationState.Showing()) {
        CloseGroups();
        return BackAction::Ignored;
    }
    // Asked only once no group is open. If it says no, nothing is raised and the player remains
    // here.
    if (!CanCarryLivery()) return BackAction::Ignored;
    Select(Result::Exit);
    return BackAction::Consumed;
}

Task<> CustomiseHomeScreen::UnlockAllItems() {
    CloseGroups();
    // DestroyToken ties the wait to this screen's life. Results other than Buy leave the screen as
    // it was; Buy skips Select because the groups were closed before the wait.
    if (co_await UnlockAllItemsScreen::Show(_gameServerClient, &EditedCar(), DestroyToken()) ==
        UnlockAllItemsScreen::Result::Buy)
        OnActionSelected(Result::Reload);
}
