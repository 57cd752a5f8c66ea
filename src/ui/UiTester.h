// A demonstration of the overlay layer for developers, in a scene of its own: the cover, the loading indicator and the
// dialogs, in an endless round of examples.
#pragma once
#include "engine/core/Task.h"
#include "engine/scene/Component.h"

class BlackoutScreen;
class Dialog;
class DialogBuilder;
class DownloadScreen;
class LoadingIndicator;
class PopupSystem;

class UiTester final : public Component {
public:
    // Its own overlays, not the app's.
    Ref<::BlackoutScreen> BlackoutScreen;
    Ref<::LoadingIndicator> LoadingIndicator;
    Ref<::PopupSystem> PopupSystem;
    Ref<DownloadScreen> DownloadScreenTemplate;
    Ref<Dialog> GenericDialogTemplate, ErrorDialogTemplate;

    void Start() override;
    FIELDS(UiTester, BlackoutScreen, LoadingIndicator, PopupSystem, DownloadScreenTemplate, GenericDialogTemplate,
           ErrorDialogTemplate)

private:
    Task<> TestArea(CancelToken ct);
    Task<std::string> Ask(const Ref<Dialog>& original, std::string title, std::string body,
                          std::vector<std::string> answers, CancelToken ct);
    Task<> LoadingScreenExample(CancelToken ct);
    Task<> DownloadExample(CancelToken ct);
    Task<> ErrorDialogExample(CancelToken ct);
};
