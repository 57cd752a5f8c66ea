/*
 * Shows whether two sides are linked and lets the player change it. The owner hands in a Link
 * through Bind and calls Setup when the shown state has to change. Both buttons end in Change, but
 * linking may wait for an answer in AskAndLink first.
 */
#include "customisation/wheels/LinkableWheelDataDisplay.h"

#include "gamedata/GameDatabase.h"
#include "ui/Dialog.h"
#include "ui/texts/CommonLocalization.h"

REGISTER_TYPE(LinkableWheelDataDisplay);

void LinkableWheelDataDisplay::Bind(Link link) {
    _link = std::move(link);
    // Unlinking loses nothing, so no question is asked; with primaryStays true no side has to be
    // copied over the primary one.
    _unlinkButton->OnClick.Add(this, [this] { Change(false, true); });
    _linkButton->OnClick.Add(this, [this] { AskAndLink().Forget(); });
}

void LinkableWheelDataDisplay::Setup(bool showLinked, bool showNewAlert) {
    _newAlertRoot->SetActive(showNewAlert);
    for (const auto& each : _activeWhenLinked) each->SetActive(showLinked);
    for (const auto& each : _inactiveWhenLinked) each->SetActive(!showLinked);
}

void LinkableWheelDataDisplay::Change(bool isLinked, bool primaryStays) {
    // Set goes before OnLinkChange, because listeners read the changed data back.
    _link.Set(isLinked, primaryStays);
    _linkChange->Play();
    OnLinkChange();
}

Task<> LinkableWheelDataDisplay::AskAndLink() {
    bool primaryStays = true;
    // Equal sides are linked without a question, with the primary one staying.
    if (!_link.AreSidesSame()) {
        const auto secondary = DialogOption::Create(TextOf(_secondaryName)),
                   primary = DialogOption::Create(TextOf(_primaryName)),
                   cancel = DialogOption::Create(TextOf(GameDatabase::First<CommonLocalization>().CancelButton), true);
        auto question = DialogBuilder::Create()
                            .WithTitle(TextOf(_whichStaysTitle))
                            .WithBody(TextOf(_whichStaysBody))
                            .AddOptions({secondary, primary, cancel});
        question.BeginsOnWayBack = true;  // the side that does not stay is lost
        const auto chosen = co_await question.Show(DestroyToken());
        if (chosen == cancel) co_return;
        primaryStays = chosen == primary;
    }
    Change(true, primaryStays);
}
