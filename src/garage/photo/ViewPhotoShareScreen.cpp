/*
 * Downloads a photo that somebody shared and shows it until OnClose is raised. Show first closes
 * an earlier instance, then fetches the details and the picture under a loading indicator, and
 * only then builds the screen inside a scope. The close button, the back key and a newer call of
 * Show all raise OnClose, the one event that Show awaits.
 */
#include "garage/photo/ViewPhotoShareScreen.h"

#include "engine/net/HttpClient.h"
#include "foundation/InstancingStage.h"
#include "shell/HeaderBar.h"
#include "shell/Openers.h"
#include "shell/UiHelper.h"
#include "ui/CommonTemplates.h"
#include "ui/LoadingIndicator.h"

REGISTER_TYPE(ViewPhotoShareScreen);

// Registers the opener during static initialisation. The comma expression merely gives the
// assignment a value that a constant can hold.
static const bool IsKnown = (Openers::All().PhotoShare = &ViewPhotoShareScreen::Show, true);

static Task<Owned<Texture>> DownloadPhoto(std::string url, CancelToken ct) {
    constexpr int MostAttempts = 4;
    HttpClient http;
    // Up to four requests follow one another without a pause. Only an answer without success is
    // tried again; an exception from Send ends the download at once.
    for (int attempt = 0; attempt < MostAttempts; ++attempt) {
        const auto answer = co_await http.Send({.url = url}, ct);
        if (answer.IsSuccess()) co_return Owned<Texture>(Texture::FromImage(url, answer.body, false));
    }
    throw std::runtime_error("Failed to download photo from url: " + url);
}

struct SharedPhoto {
    PhotoShareDto Details;
    // Shared, so that copies of this struct, such as the one captured in Show, refer to one
    // texture and keep it alive while the screen shows it.
    std::shared_ptr<Owned<Texture>> Picture;
};
static Task<SharedPhoto> Fetch(Ref<GameServerClient> client, std::string shareId, CancelToken ct) {
    const auto loading =
        LoadingIndicator::Instance()->ShowScope({}, LoadingIndicatorFeature::FullScreenLoadingIndicator);
    const auto details = co_await client->GetPhotoShare(shareId, ct);
    co_return SharedPhoto{details, std::make_shared<Owned<Texture>>(co_await DownloadPhoto(details.PhotoUrl, ct))};
}

Task<> ViewPhotoShareScreen::Show(Ref<GameServerClient> gameServerClient, std::string photoShareId, CancelToken ct) {
    if (const auto before = std::exchange(_activeInstance, nullptr)) before->OnClose.Raise();
    const auto fetch = Fetch(gameServerClient, photoShareId, ct);
    // The task is awaited here to learn whether it succeeded and again below for its result. After
    // a failure no screen is built.
    if (!co_await UiHelper::TryOrTell(fetch, ct)) co_return;
    const auto photo = co_await fetch;
    co_await WithScopes([photo, ct](this auto, AsyncScopes& scopes) -> Task<> {
        const auto header = HeaderBar::Instance()->HideScope();  // it would lie over the way out
        auto& screen = scopes.Add(Instantiate(photo.Details, **photo.Picture));
        _activeInstance = &screen;
        co_await screen.OnClose.Next(ct);
    });
}

ViewPhotoShareScreen& ViewPhotoShareScreen::Instantiate(const PhotoShareDto& details, Texture& photo) {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().ViewPhotoShareScreen.Get(),
                                          [&](ViewPhotoShareScreen& screen) { screen.Setup(details, photo); });
}

void ViewPhotoShareScreen::Setup(const PhotoShareDto& details, Texture& photo) {
    _photoImage->SetTexture(&photo);
    ShowShare(details.SharedBy, details.ViewCount, details.CreatedAt);
    PlayIntro();
    TakeBackKey([this] { OnClose.Raise(); });
}

void ViewPhotoShareScreen::Awake() {
    _closeButton->OnClick().Add(this, [this] { OnClose.Raise(); });
}
