// Work on the active car, from the garage's button to the bill. One screen follows the other until the player leaves or
// presses the checkout button in the header bar.
//
// Editors show what the player tries on the car only. What is applied goes into the session's build, and so does a
// decal whenever it lies still. The session is saved at once: where the game ends in the middle, the next visit goes on
// from there.
#pragma once
#include <variant>

#include "customisation/CustomisationScreen.h"
#include "foundation/LocalizedString.h"

class CheckoutButton;
class EditNeonsComponentScreen;
template<class Item>
class ItemSelectScreen;

class CustomisationProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    static Task<> Run(Ref<GameServerClient> client, Ref<GarageState> garageState, CancelToken ct);
    FIELDS(CustomisationProcess, _checkingOut, _discardWarning, _discardChanges, _paintBodyTitle, _wheelPaintTitle)

private:
    struct HomeNavReq {};
    struct SlotSelectNavReq {
        Ref<::SlotDefinition> LastSlot = {};  // where the player has just been, or none
    };
    struct ModSelectNavReq {
        Ref<::SlotDefinition> SlotDefinition;
    };
    struct WhatsNewModSelectNavReq {};
    struct UpgradeNavReq {};
    struct WheelsNavReq {};
    struct WheelsPaintHomeNavReq {
        bool Front = false;
    };
    struct WheelsPaintEditPaintNavReq {
        bool Front = false, Spokes = false;
    };
    struct CaliperColorNavReq {
        bool Front = false;
    };
    struct BasePaintNavReq {};
    struct DecalLayersNavReq {
        Uuid SelectedLayerId = {};  // none
    };
    struct DecalLayerEditNavReq {
        Uuid LayerId = {};
        bool IsNewLayer = false;
    };
    struct BadgesNavReq {};
    struct StanceHomeNavReq {};
    struct SuspensionNavReq {};
    struct CamberNavReq {};
    struct NeonsHomeNavReq {};
    struct NeonLayoutNavReq {};
    struct NeonPulseStyleNavReq {};
    struct NeonDualColorStyleNavReq {};
    struct ExitNavReq {};
    using BaseNavReq = std::variant<HomeNavReq, SlotSelectNavReq, ModSelectNavReq, WhatsNewModSelectNavReq,
                                    UpgradeNavReq, WheelsNavReq, WheelsPaintHomeNavReq, WheelsPaintEditPaintNavReq,
                                    CaliperColorNavReq, BasePaintNavReq, DecalLayersNavReq, DecalLayerEditNavReq,
                                    BadgesNavReq, StanceHomeNavReq, SuspensionNavReq, CamberNavReq, NeonsHomeNavReq,
                                    NeonLayoutNavReq, NeonPulseStyleNavReq, NeonDualColorStyleNavReq, ExitNavReq>;

    Task<> DoRun(CancelToken ct);
    void OpenSession();
    void FollowCar(const Car& car);
    void CloseSession();
    void SaveSession();
    Task<bool> Customise(Ref<CheckoutButton> checkoutButton, CancelToken ct);  // whether the session is closed
    Task<> HandleNavLoop(CancelToken navLoopCt);
    Task<bool> DoCheckoutScreen(CancelToken ct);  // false: the player goes on with the work
    Task<> Checkout(Completion<bool> done, CancelToken ct);
    Task<> Discard(Completion<bool> done, CancelToken ct);
    Task<> RefuseLivery(Completion<bool> discarded, CancelToken ct);

    // A step each, which yields the next request. They stand with the screens that they show.
    Task<BaseNavReq> Do(HomeNavReq, CancelToken ct);
    Task<BaseNavReq> Do(SlotSelectNavReq request, CancelToken ct);
    Task<BaseNavReq> Do(ModSelectNavReq request, CancelToken ct);
    Task<BaseNavReq> Do(WhatsNewModSelectNavReq, CancelToken ct);
    Task<BaseNavReq> Do(UpgradeNavReq, CancelToken ct);
    Task<BaseNavReq> Do(WheelsNavReq, CancelToken ct);
    Task<BaseNavReq> Do(WheelsPaintHomeNavReq request, CancelToken ct);
    Task<BaseNavReq> Do(WheelsPaintEditPaintNavReq request, CancelToken ct);
    Task<BaseNavReq> Do(CaliperColorNavReq request, CancelToken ct);
    Task<BaseNavReq> Do(BasePaintNavReq, CancelToken ct);
    Task<BaseNavReq> Do(DecalLayersNavReq request, CancelToken ct);
    Task<BaseNavReq> Do(DecalLayerEditNavReq request, CancelToken ct);
    Task<BaseNavReq> Do(BadgesNavReq, CancelToken ct);
    Task<BaseNavReq> Do(StanceHomeNavReq, CancelToken ct);
    Task<BaseNavReq> Do(SuspensionNavReq, CancelToken ct);
    Task<BaseNavReq> Do(CamberNavReq, CancelToken ct);
    Task<BaseNavReq> Do(NeonsHomeNavReq, CancelToken ct);
    Task<BaseNavReq> Do(NeonLayoutNavReq, CancelToken ct);
    Task<BaseNavReq> Do(NeonPulseStyleNavReq, CancelToken ct);
    Task<BaseNavReq> Do(NeonDualColorStyleNavReq, CancelToken ct);
    Task<> EditRims(bool frontRims, CancelToken ct);
    Task<> EditTires(bool frontTires, CancelToken ct);
    template<class Item>
    Task<> EditStance(ItemSelectScreen<Item>& screen, Ref<Item> CarStance::* part,
                      void (ICarOverrideController::*show)(const Ref<Item>&), CancelToken ct);
    Task<BaseNavReq> DoNeonComponentScreen(EditNeonsComponentScreen& screen, CancelToken ct);

    template<class Screen, class... Own>
    Screen& Open(const TemplateReference<Screen>& original, const Own&... own) const {
        return CustomisationScreen::Open(original, _gameServerClient, _garageState, own...);
    }
    // The way that the player takes from a screen that leads to others. Something else may lead out of the workshop
    // while the screen takes its leave.
    template<class Screen>
    static auto ResultOf(Screen& screen, CancelToken ct) {
        return UnlessCancelled(WithScopes([=, screen = Ref(&screen)](AsyncScopes& scopes) {
                                   return scopes.Add(*screen).OnResult.Next(ct);
                               }),
                               ct);
    }
    template<class T>
    static Task<T> UnlessCancelled(Task<T> way, CancelToken ct) {
        co_await way.Ended();
        ThrowIfCancelled(ct);
        co_return co_await way;
    }

    // What the editors have in common: they are linked to these and end with UntilDone.
    //
    //     const Completion<> done;
    //     screen.OnPaintChange.Add(this, [this](const auto& paint) { Preview().OverrideBasePaint(paint); });
    //     screen.OnApplyClick.Add(this, [=, this](const auto& paint) {
    //         Apply([&](CarBuild& build) { build.BasePaint = paint; });
    //         done.TrySet();
    //     });
    //     co_await UntilDone(&screen, done, ct);
    CustomisationState& Session() const { return _garageState->CustomisationSessionFileHandle().Data; }
    const CarBuild& Build() const { return *Session().ModifiedBuild; }
    Ref<Car> EditedCar() const { return &_gameServerClient->GameData().GetCar(Session().InitialBuild->CarDefinition); }
    template<class T>
    void MarkAsSeen(const std::vector<Ref<T>>& items) const {
        _gameServerClient->MarkEarnablesAsSeen(EditedCar(), items).Forget();
    }
    template<class Change>
    void Apply(Change change) {
        auto build = Build();
        change(build);
        Session().UpdateBuild(build);
        SaveSession();
    }
    ICarOverrideController& Preview();
    // For editors that write what is tried and what is applied alike. A build with what is tried is shown by `show`.
    template<class Value, class Write, class Show>
    Task<> Edit(Ref<StageScreen> editor, Event<Value>& tried, Event<Value>& applied, Write write, Show show,
                CancelToken ct) {
        const Completion<> done;
        tried.Add(this, [=, this](const Value& value) mutable {
            auto trial = Build();
            write(trial, value);
            show(trial);
        });
        applied.Add(this, [=, this](const Value& value) {
            Apply([&](CarBuild& build) { write(build, value); });
            done.TrySet();
        });
        return UntilDone(editor, done, ct);
    }
    // Shows the editor until it is done or the player goes back. Then the car is built anew, as it is in the session;
    // the preview stays until it stands there.
    Task<> UntilDone(Ref<StageScreen> editor, Completion<> done, CancelToken ct);
    Task<> EndPreview(CancelToken ct);

    Ref<LocalizedString> _checkingOut, _discardWarning, _discardChanges, _paintBodyTitle, _wheelPaintTitle;
    Ref<GameServerClient> _gameServerClient;
    Ref<GarageState> _garageState;
    int _previews = 0;       // editors that have tried something on the car
    int _endingPreview = 0;  // the one of them that is left on the car until it is built anew
    bool _isPreviewing = false;
    bool _isSaved = true;
};
