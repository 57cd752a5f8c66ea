/*
 * Watches the blackout each frame and shows a photo with advice when the black lasts. LateUpdate
 * decides and keeps the state in _isThere; Come loads and fills the picture, and Go takes it away.
 * Loading takes time, so Come checks that state again before showing anything.
 */
#include "app/OnTheWayScreen.h"

#include "engine/core/Time.h"
#include "engine/math/Random.h"
#include "foundation/TextFormat.h"
#include "ui/BlackoutScreen.h"
#include "ui/LoadingIndicator.h"

REGISTER_TYPE(OnTheWayScreen);

void OnTheWayScreen::Awake() {
    _root->SetActive(false);
    _shown = std::size_t(Random::Below(1000));
}

void OnTheWayScreen::LateUpdate() {
    constexpr double untilItComes = 0.4;  // seconds: short ways stay black
    if (!BlackoutScreen::Instance()->IsAllBlack()) {
        // Moves along until all is black, so the wait counts from the last frame that was not.
        _blackSince = Time::UnscaledNow();
        if (std::exchange(_isThere, false)) Go();
        return;
    }
    if (_isThere || Time::UnscaledNow() - _blackSince < untilItComes) return;
    const auto goal = LoadingIndicator::Instance()->Goal();
    if (!goal || _photos->Entries.empty() || _lines.empty()) return;
    // Set before loading, so the next frames do not call Come again, even if the photo is missing.
    _isThere = true;
    Come(*goal).Forget();
}

Task<> OnTheWayScreen::Come(std::string goal) {
    const auto& entry = _photos->Entries[++_shown % _photos->Entries.size()];
    if (!Assets::Exists(entry.ImageResource.Key)) co_return;
    _photo = co_await entry.ImageResource.Load(DestroyToken());
    if (!_isThere) co_return;  // it has arrived
    _ring = LoadingIndicator::Instance()->ReplaceRingScope();
    _picture->SetTexture(_photo.Get());
    _fitter->SetAspectRatio(float(_photo->Width()) / float(_photo->Height()));
    _goal->SetText(goal);
    const auto& line = _lines[_shown % _lines.size()];
    _advice->SetText(TextOf(line.Text));
    _keys->Show(line.Keys);
    _buttons->Show(line.Buttons);
    _hint->SetActive(!line.Keys.empty());
    _credits->SetText(FormatText(TextOf(_photoBy), entry.PlayerName));
    _root->SetActive(true);
    // A fade-out still running would hide the root at its end.
    _goes->Kill();
    _comes->Play();
}

void OnTheWayScreen::Go() {
    _ring.Dispose();
    // The black may end before the photo was loaded; there is nothing to fade then.
    if (!_root->ActiveSelf()) return;
    _comes->Kill();
    _goes->Play([root = _root] {
        if (root) root->SetActive(false);
    });
}
