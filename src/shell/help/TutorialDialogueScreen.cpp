#include "shell/help/TutorialDialogueScreen.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/input/Devices.h"
#include "foundation/InstancingStage.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "gamedata/GameDatabase.h"
#include "model/metagame/TutorialData.h"
#include "ui/GlobalBack.h"

REGISTER_TYPE(TutorialDialogueScreen);

Task<TutorialDialogueOptionRef> TutorialDialogueScreenBuilder::Show(CancelToken ct) const {
    return TutorialDialogueScreen::Show(*this, std::move(ct));
}

Task<TutorialDialogueOptionRef> TutorialDialogueScreen::Show(TutorialDialogueScreenBuilder builder, CancelToken ct) {
    // The place pointed at may be new itself: it has its place after the next layout.
    if (builder.HasHotspot()) co_await NextFrame(ct);
    co_return co_await WithScopes([builder, ct](AsyncScopes& scopes) -> Task<TutorialDialogueOptionRef> {
        const auto original = co_await GameDatabase::First<TutorialData>().TutorialDialogueScreen.Load(ct);
        const Ref screen = &scopes.Add(InstancingStage::Instantiate(
            *original->Root().GetComponent<TutorialDialogueScreen>(), [&](auto& copy) { copy.Setup(builder); }));
        HoldWith(screen->Owner(), original);
        if (!screen->_isClosed) co_await screen->_close.Next(ct);
        co_return screen->_selected;
    });
}

void TutorialDialogueScreen::Setup(const TutorialDialogueScreenBuilder& builder) {
    _builder = builder;
    _inputBlockerRoot->SetActive(builder.InputBlocker());
    if (builder.InputBlocker()) _backBlocker = GlobalBack::BackBlockerScope();
    if (builder.OverrideCanvasSortingOrder()) _canvasManager->SetCustomSortingOrder(builder.CanvasSortingOrder());
    _dialogueReferencesInUse = &ReferencesAt(ChoosePosition());
    _hotspotButton->OnClick.Add(this, [this] { Continue({}); });
    _tapToContinueCatcher->OnClick.Add(this, [this] { Continue({}); });
    Present().Forget();
}

TutorialDialogueScreen::ScreenPosition TutorialDialogueScreen::ChoosePosition() const {
    using enum ScreenPosition;
    if (!_builder->HasHotspot()) return BottomRight;
    const Vec3 place = _builder->Hotspot()->Owner().Position();
    const Vec2 middle = Vec2(Devices::ScreenSize()) / 2.0f;
    if (place.x < middle.x) return place.y < middle.y ? TopLeft : BottomLeft;
    return place.y < middle.y ? TopRight : BottomRight;
}

TutorialDialogueScreen::TutorialDialogueReferences& TutorialDialogueScreen::ReferencesAt(ScreenPosition position) {
    switch (position) {
        case ScreenPosition::BottomLeft:
            return _bottomLeftOfScreenDialogueReferences;
        case ScreenPosition::BottomRight:
            return _bottomRightOfScreenDialogueReferences;
        case ScreenPosition::TopLeft:
            return _topLeftOfScreenDialogueReferences;
        case ScreenPosition::TopRight:
            return _topRightOfScreenDialogueReferences;
    }
    throw std::out_of_range("position");
}

Task<> TutorialDialogueScreen::Present() {
    if (_builder->Blackout() && _builder->AnimateBlackoutIn()) {
        UiAnimationUtility::QueueIntroAnimation(Owner(), *_blackoutIntro);
    } else if (_builder->Blackout()) {
        _blackoutIntro->Play();
        _blackoutIntro->Complete();
    }
    const auto& steps = _builder->DialogueSteps();
    for (const auto& step : steps) co_await PresentStep(step, &step == &steps.back());
    _isClosed = true;
    _close();
}

// Two sentences stand below each other.
static std::string BreakBetweenSentences(std::string text) {
    std::vector<std::size_t> begins;
    for (const std::string_view end : {". ", "! ", "? ", "。", "！", "？"})
        for (auto at = text.find(end); at != std::string::npos; at = text.find(end, at + 1))
            if (at + end.size() < text.size()) begins.push_back(at + end.size());
    if (begins.size() != 1) return text;
    const bool hasSpace = text[begins[0] - 1] == ' ';
    return text.replace(begins[0] - hasSpace, hasSpace, "\n");
}

Task<> TutorialDialogueScreen::PresentStep(const TutorialDialogueStep& step, bool isLast) {
    auto& box = *_dialogueReferencesInUse;
    const auto ct = DestroyToken();
    if (box.Outro->IsPlaying()) co_await WaitWhile([&box] { return box.Outro->IsPlaying(); }, ct);
    for (const auto* each : {&_topLeftOfScreenDialogueReferences, &_bottomRightOfScreenDialogueReferences,
                             &_topRightOfScreenDialogueReferences, &_bottomLeftOfScreenDialogueReferences})
        each->Root->SetActive(each == &box);
    box.OptionButtonTemplate->Owner().SetActive(false);
    box.OptionButtonHighlightedTemplate->Owner().SetActive(false);
    box.Dialogue->SetText(BreakBetweenSentences(step.Text));
    box.CharacterForward->SetActive(!step.CharacterFacingBackwards);
    box.CharacterBackward->SetActive(step.CharacterFacingBackwards);

    const bool hasAnswers = isLast && !_builder->Options().empty(), hasHotspot = isLast && _builder->HasHotspot();
    box.OptionsRoot->SetActive(hasAnswers);
    if (hasAnswers) ShowAnswers();
    _hotspotButton->Owner().SetActive(hasHotspot);
    _hotspotPunchOut->SetActive(hasHotspot);
    if (hasHotspot) FollowHotspot();
    const bool goesOnWithTap = !hasAnswers && !hasHotspot;
    box.TapToContinuePrompt->SetActive(goesOnWithTap);
    _tapToContinueCatcher->Owner().SetActive(goesOnWithTap);

    UiAnimationUtility::QueueIntroAnimation(Owner(), *box.Intro);
    if (goesOnWithTap) co_await Delay(0.5, Clock::Scaled, ct);
    co_await _continue.Next(ct);
    box.Outro->Play();
}

void TutorialDialogueScreen::ShowAnswers() {
    const auto& box = *_dialogueReferencesInUse;
    for (const auto& option : _builder->Options()) {
        const auto& original = option->Highlighted ? box.OptionButtonHighlightedTemplate : box.OptionButtonTemplate;
        InstancingStage::InstantiateUiTemplate(*original, [&](QvrButton& button) {
            button.SetText(option->Text);
            button.OnClick().Add(this, [this, option] { Continue(option); });
        });
    }
}

void TutorialDialogueScreen::Continue(const TutorialDialogueOptionRef& selected) {
    _selected = selected;
    _continue();
}

void TutorialDialogueScreen::FollowHotspot() {
    if (!_builder || !_builder->HasHotspot()) return;
    const auto& hotspot = *_builder->Hotspot();
    for (auto* follower : {&_hotspotButton->Owner(), _hotspotPunchOut.Get()}) {
        auto& rectangle = *follower->GetComponent<RectTransform>();
        rectangle.SetPivot(hotspot.Pivot());
        rectangle.SetSize(hotspot.Size());
        follower->SetPosition(hotspot.Owner().Position());
    }
}

Task<> TutorialDialogueScreen::PreDisposeDestroyAsync() {
    _backBlocker.Dispose();
    if (_builder->Blackout() && _builder->AnimateBlackoutOut()) _blackoutOutro->Play();
    const auto& outro = _dialogueReferencesInUse->Outro;
    if (!outro->IsPlaying()) outro->Play();
    co_await WaitWhile([this, &outro] { return _blackoutOutro->IsPlaying() || outro->IsPlaying(); });
}
