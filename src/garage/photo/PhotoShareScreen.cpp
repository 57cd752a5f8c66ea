/*
 * Shows a freshly taken photo until its close button is clicked, and lets it be saved as a PNG or
 * shared by link. Show instantiates the screen inside a scope and runs Setup on it, which stores
 * the builder that Save and Share read later, so neither button may be wired before that. A failed
 * save is reported to the player and leaves the screen open.
 */
#include "garage/photo/PhotoShareScreen.h"

#include <ctime>

#include "engine/services/ShareSheet.h"
#include "foundation/InstancingStage.h"
#include "foundation/TextFormat.h"
#include "shell/UiHelper.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(PhotoShareScreen);

Task<> PhotoShareScreenBuilder::Show(CancelToken ct) const { return PhotoShareScreen::Show(*this, std::move(ct)); }

Task<> PhotoShareScreen::Show(PhotoShareScreenBuilder builder, CancelToken ct) {
    return WithScopes([builder, ct](this auto, AsyncScopes& scopes) -> Task<> {
        auto& screen = scopes.Add(InstancingStage::InstantiateUi(
            CommonTemplates::Ui().PhotoShareScreen.Get(), [&](PhotoShareScreen& screen) { screen.Setup(builder); }));
        co_await screen._closeButton->OnClick().Next(ct);
    });
}

void PhotoShareScreen::Setup(const PhotoShareScreenBuilder& builder) {
    _builder = builder;
    _photoImage->SetTexture(builder.Photo.Get());
    // Exactly one of the two share buttons is active, depending on whether a build came with the
    // photo. Both call the same Share, which makes that distinction again when it asks for the
    // link.
    _shareBuild->Owner().SetActive(builder.CarBuild.has_value());
    _shareLink->Owner().SetActive(!builder.CarBuild);
    _saveImage->OnClick().Add(this, [this] { Save(); });
    for (const auto& button : {_shareBuild, _shareLink}) button->OnClick().Add(this, [this] { Share(); });
    // The back key goes through the button's click event, because that is what Show waits for.
    TakeBackKey([this] { _closeButton->OnClick()(); });
    PlayIntro();
}

std::string PhotoShareScreen::FileNameOf(const std::optional<CarBuild>& build, const std::tm& localTime) {
    const auto* car = build ? build->CarDefinition.Get() : nullptr;
    // Without a build, or with one whose car definition is not there, the name becomes for
    // instance Photo_2026-05-01_14-03-09.png.
    const auto name = car ? FormatText("{0}_{1}_Build", car->Company->Name, car->Name) : "Photo";
    char time[32];
    std::strftime(time, sizeof time, "%Y-%m-%d_%H-%M-%S", &localTime);
    return fmt::format("{}_{}.png", name, time);
}

void PhotoShareScreen::Save() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    try {
        const auto file = ShareSheet::SharePicture(_builder->Photo->ToPng(), FileNameOf(_builder->CarBuild, local));
        _toast->Show(FormatText(TextOf(_savedLocale), file)).Forget();
    } catch (...) {  // a full disk
        UiHelper::ShowErrorForException(std::current_exception(), DestroyToken()).Forget();
    }
}

void PhotoShareScreen::Share() {
    // The builder and the token are copied into the lambda, so it does not reach back into the
    // screen when it is called.
    ShareLink({}, [builder = *_builder, ct = DestroyToken()] {
        const auto& [photo, build, client] = builder;
        return build ? client->GetBuildShareUri(*build, photo, ct) : client->GetPhotoShareUri(photo, ct);
    }).Forget();
}
