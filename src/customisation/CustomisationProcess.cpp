/*
 * Runs a visit to the workshop: the session is opened or taken up again, screens follow one
 * another until the player leaves or checks out, and the session is closed. The steps share the
 * session's build in the garage state, which is saved after a change and from which the car is set
 * again. Customise decides how a visit ends, and DoRun starts another one after a failure that
 * could be handled or a checkout that the player turned back from. Editors show what is tried
 * through Preview and end with UntilDone, which sets the car before EndPreview takes the trial off
 * it.
 */
#include "customisation/CustomisationProcess.h"

#include "engine/frame/App.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/NavLoop.h"
#include "garage/GarageWays.h"
#include "shell/HeaderBar.h"
#include "shell/UiHelper.h"
#include "store/CheckoutButton.h"

REGISTER_TYPE(CustomisationProcess);

// The assignment runs while the program's statics are initialised, so the garage can start this
// process without knowing the class. The value itself is only there to have something to
// initialise.
static const bool IsKnown = (GarageWays::All().Customisation = &CustomisationProcess::Run, true);

Task<> CustomisationProcess::Run(Ref<GameServerClient> client, Ref<GarageState> garageState, CancelToken ct) {
    auto& process = InstancingStage::Instantiate(CommonTemplates::Processes().CustomisationProcess.Get());
    process.Owner().KeepAcrossScenes();
    process._gameServerClient = client;
    process._garageState = garageState;
    // Takes the process down however the coroutine ends, by an exception or a cancellation too.
    const auto ends = DisposeAtEnd(process);
    co_await process.DoRun(ct);
}

// ---------------------------------------------------------------------------------------------------------------------
// The session

Task<> CustomisationProcess::DoRun(CancelToken ct) {
    // Has to come first: the checkout button and EditedCar both read the session, and the latter
    // needs its initial build.
    OpenSession();
    const auto header = HeaderBarShowRequestBuilder::Create().WithStoreButton().ShowScope();
    auto group = HeaderBar::Instance()->CreateDynamicContentGroup();
    const Ref checkoutButton = &CheckoutButton::Instantiate(Session());
    group.AddContent(*checkoutButton);
    const auto changesElsewhere = EditedCar()->OnBuildChange.Subscribe([this](const auto& car) { FollowCar(*car); });
    while (true) {
        const auto visit = Customise(checkoutButton, ct);
        // Waits for the end without throwing, so that a failure can be put right here before it is
        // shown.
        co_await visit.Ended();
        if (!visit.HasFailed()) {
            if (visit.Result()) co_return;
            continue;
        }
        visit.MarkObserved();
        if (App::IsPlaying() && _garageState) {  // the player may have left it
            if (!ct.stop_requested()) {          // otherwise the car already is what the next screen shows
                _garageState->CameraController().OffsetTarget = {};
                // CloseSession may have ended the session before something failed. Then there is
                // no edited build to show, and the active car's own takes its place.
                _garageState->SetCar(Session().IsCustomising ? Build()
                                                             : _gameServerClient->GameData().ActiveCar()->Build());
            }
            _garageState->CarOverrides().ClearAllOverrides();
        }
        // What cannot be handled is thrown on and ends the process. Otherwise the loop begins a
        // new visit with the session as it is.
        co_await UiHelper::TryHandleExceptionOrThrow(visit.Failure());
    }
}

void CustomisationProcess::OpenSession() {
    const auto& build = _gameServerClient->GameData().ActiveCar()->Build();
    Session().ContinueWith(build);
    // Still customising after ContinueWith means that earlier work was taken up, so the car shows
    // that build and nothing is started afresh.
    if (Session().IsCustomising) return _garageState->SetCar(Build());
    Session().StartCustomising(build);
    SaveSession();
}

// An answer that was lost may have changed it all the same: that comes out with the next sync.
void CustomisationProcess::FollowCar(const Car& car) {
    if (!Session().IsCustomising) return;
    Session().ContinueWith(car.Build());
    Session().UpdateBuild(Build());
    SaveSession();
}

void CustomisationProcess::CloseSession() {
    // Stopped before it is saved, so that the file holds a closed session and the next visit
    // starts anew.
    Session().StopCustomising();
    _garageState->CustomisationSessionFileHandle().TrySave();  // else what was discarded is offered once more
    _garageState->SetCar(_gameServerClient->GameData().ActiveCar()->Build());
    _garageState->CarOverrides().ClearAllOverrides();
}

// Where it cannot be, on a full disk, say, the player reads it once and works on: all of it is saved with the next
// change for which there is room.
void CustomisationProcess::SaveSession() {
    try {
        _garageState->CustomisationSessionFileHandle().Save();
        _isSaved = true;
    } catch (const std::exception&) {
        // Only the first failure in a row is shown. If saving fails twice, works once and fails
        // again, the player reads a message at the first and the fourth attempt.
        if (std::exchange(_isSaved, false))
            UiHelper::ShowErrorForException(std::current_exception(), DestroyToken()).Forget();
    }
}

Task<bool> CustomisationProcess::Customise(Ref<CheckoutButton> checkoutButton, CancelToken ct) {
    // A source of its own ends the screens of this visit while the caller's token goes on, which
    // the checkout screen still needs.
    auto visit = CancelOnDisposeCts::Create(ct);
    const Completion<bool> discarded;
    const auto refusals =
        Session().OnLiveryRefused.Subscribe([=, this, ct = visit.Token()] { RefuseLivery(discarded, ct).Forget(); });
    const auto pressed = checkoutButton->OnClick.Next(visit.Token());
    const auto screens = HandleNavLoop(visit.Token());
    const bool isCheckout = co_await WhenAny(pressed, screens, discarded.Get()) == 0 && !pressed.HasFailed();
    // TrySet fails if the completion was set already, which means that the changes were discarded.
    // If it succeeds, it also settles the matter against a refusal that comes later.
    const bool isDiscarded = !discarded.TrySet(false);
    visit.Cancel();
    co_await screens.Ended();  // an open editor takes its leave first
    screens.MarkObserved();
    // Where the screens ended by themselves, their failure is passed on here. After a checkout or
    // a discard they were cancelled on purpose, and that is no failure.
    if (!isCheckout && !isDiscarded) screens.Result();
    if (!isDiscarded && Session().HasChanges() && !co_await DoCheckoutScreen(ct)) co_return false;
    CloseSession();
    co_return true;
}

Task<> CustomisationProcess::HandleNavLoop(CancelToken navLoopCt) {
    co_await NavLoop<ExitNavReq>(
        BaseNavReq(HomeNavReq{}), [=, this](const auto& request) { return Do(request, navLoopCt); }, navLoopCt);
}

// ---------------------------------------------------------------------------------------------------------------------
// Editors

ICarOverrideController& CustomisationProcess::Preview() {
    auto& overrides = _garageState->CarOverrides();
    // Setting the number to zero takes the clearing over from an EndPreview that still waits. It
    // would otherwise wipe what this editor is about to show.
    if (std::exchange(_endingPreview, 0)) overrides.ClearAllOverrides();
    _isPreviewing = true;
    return overrides;
}

Task<> CustomisationProcess::UntilDone(Ref<StageScreen> editor, Completion<> done, CancelToken ct) {
    editor->OnBackClicked.Add(this, [done] { done.TrySet(); });
    // The lambda takes itself by value, so what it captured lives in the coroutine and outlasts
    // this function.
    return WithScopes([=, this](this auto, AsyncScopes& scopes) -> Task<> {
        scopes.Add(*editor);
        co_await Attach(done.Get(), ct);
        // Done for an applied change and for going back alike: after the latter the build is
        // unchanged, which undoes what was tried.
        _garageState->SetCar(Build());
        if (std::exchange(_isPreviewing, false)) EndPreview(ct).Forget();
    });
}

// The next editor may try something before the car stands there: its preview ends this one.
Task<> CustomisationProcess::EndPreview(CancelToken ct) {
    // Numbers start at 1, so zero can stand for no preview. If editor 1 waits here and the next
    // one tries something, the number becomes 0, no longer matches 1, and this call leaves the
    // overrides alone.
    const int preview = _endingPreview = ++_previews;
    co_await _garageState->WaitUntilCarSpawned(2, ct);
    if (!_garageState || _endingPreview != preview) co_return;
    _endingPreview = 0;
    _garageState->CarOverrides().ClearAllOverrides();
}
