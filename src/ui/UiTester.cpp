/*
 * Runs a scripted round through the overlays: the cover and a loading indicator first, then a menu
 * whose answer picks one of three examples, again and again. Start launches TestArea, and every
 * dialog goes through Ask, which hands back the text of the chosen option. The examples collect
 * what they show or hide in scopes of their own, nested in those of TestArea. One token, tied to
 * this component's destruction, is passed down to the dialogs and delays.
 */
#include "ui/UiTester.h"

#include "engine/math/Random.h"

#include "engine/core/Waits.h"
#include "foundation/D.h"
#include "ui/BlackoutScreen.h"
#include "ui/Dialog.h"
#include "ui/DownloadScreen.h"
#include "ui/LoadingIndicator.h"
#include "ui/PopupSystem.h"

REGISTER_TYPE(UiTester);

void UiTester::Start() { TestArea(DestroyToken()).Forget(); }

Task<std::string> UiTester::Ask(const Ref<Dialog>& original, std::string title, std::string body,
                                std::vector<std::string> answers, CancelToken ct) {
    auto builder = original->CreateBuilderUsingTemplate();
    builder.WithTitle(std::move(title)).WithBody(std::move(body)).WithPopupSystem(*PopupSystem);
    for (const auto& answer : answers) builder.AddOption(DialogOption::Create(answer));
    // The answer is the label itself, so callers compare it with the very strings they passed in.
    // A label changed in one place only would fall through to the caller's last case.
    co_return (co_await builder.Show(std::move(ct)))->Text;
}

Task<> UiTester::TestArea(CancelToken ct) {
    return WithScopes([this, ct](AsyncScopes& scopes) -> Task<> {
        scopes.Add(co_await BlackoutScreen->ShowScopeAsync(false, false));
        co_await Delay(3, Clock::Unscaled, ct);
        // The inner scopes hold the second cover and the indicator for these six seconds only,
        // apart from the outer ones that last as long as the demonstration.
        co_await WithScopes([this, ct](AsyncScopes& scopes) -> Task<> {
            scopes.Add(co_await BlackoutScreen->ShowScopeAsync(true, false));
            const auto loading = LoadingIndicator->ShowScope("Initialising");
            co_await Delay(6, Clock::Unscaled, ct);
        });
        scopes.Add(co_await BlackoutScreen->HideScopeAsync(false, false));
        // The loop has no exit of its own; only the token, or a failure in one of the awaited
        // tasks, can end it.
        for (;;) {
            const auto example =
                co_await Ask(GenericDialogTemplate, "Examples", "Which example would you like to execute?",
                             {"Loading Screen", "Download", "Error Dialog"}, ct);
            if (example == "Loading Screen")
                co_await LoadingScreenExample(ct);
            else if (example == "Download")
                co_await DownloadExample(ct);
            else
                co_await ErrorDialogExample(ct);
            co_await Ask(GenericDialogTemplate, "Demo Over", "Click OK to loop back around.", {"OK"}, ct);
        }
    });
}

Task<> UiTester::ErrorDialogExample(CancelToken ct) {
    return WithScopes([this, ct](AsyncScopes& scopes) -> Task<> {
        scopes.Add(co_await BlackoutScreen->HideScopeAsync(false, false));
        co_await Ask(ErrorDialogTemplate, "Error", "Something went wrong, try again later.", {"Ok"}, ct);
    });
}

Task<> UiTester::LoadingScreenExample(CancelToken ct) {
    return WithScopes([this, ct](AsyncScopes& scopes) -> Task<> {
        scopes.Add(co_await BlackoutScreen->HideScopeAsync(false, false));
        const auto answer = co_await Ask(GenericDialogTemplate, "Loading", "How long should the loading be?",
                                         {"None", "Half a second", "2 seconds", "4 seconds"}, ct);
        D::Log("Response: " + answer);
        // "None" matches no case and gives 0, which leaves the example before any cover or
        // indicator is shown.
        const double duration = answer == "Half a second" ? 0.5
                                : answer == "2 seconds"   ? 2
                                : answer == "4 seconds"   ? 4
                                                          : 0;
        if (duration <= 0) co_return;
        co_await WithScopes([this, duration, ct](AsyncScopes& scopes) -> Task<> {
            scopes.Add(co_await BlackoutScreen->ShowScopeAsync(true, false));
            const auto loading = LoadingIndicator->ShowScope("Simulated loading");
            co_await Delay(duration, Clock::Unscaled, ct);
        });
    });
}

Task<> UiTester::DownloadExample(CancelToken ct) {
    return WithScopes([this, ct](AsyncScopes& scopes) -> Task<> {
        scopes.Add(co_await BlackoutScreen->HideScopeAsync(false, false));
        // The size lies between 3 and 20 million, and each step adds at least 100'000, so the loop
        // below needs at most 200 steps.
        const std::int64_t total = 3'000'000 + Random::Below(17'000'000);
        std::int64_t acquired = 0;
        const Ref<DownloadScreen> screen = &DownloadScreenBuilder::Create(*DownloadScreenTemplate)
                                                .WithInitialProgress(DownloadProgress(acquired, total))
                                                .Instantiate();
        // Registered before the first wait, so that the screen's removal is already in the scopes
        // when a delay is cancelled.
        scopes.Add([screen]() -> Task<> { return DisposeDestroyAsync(screen); });
        for (;;) {
            // Cutting at the total makes the equality test below certain to be met: from 2'950'000
            // of 3'000'000, any step lands on exactly 3'000'000.
            acquired = std::min(total, acquired + 100'000 + Random::Below(100'000));
            screen->SetDownloadProgress(DownloadProgress(acquired, total));
            if (acquired == total) break;
            co_await Delay(Random::Range(0.2f, 1.2f), Clock::Scaled, ct);
        }
        // Leaves the full bar visible for a second before the screen goes.
        co_await Delay(1, Clock::Scaled, ct);
    });
}
