#include "customisation/parts/SlotSelectScreen.h"

#include "customisation/CustomisationProcess.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "store/ItemDisplayQueryResolver.h"

REGISTER_TYPE(SlotSelectScreen);

Task<CustomisationProcess::BaseNavReq> CustomisationProcess::Do(SlotSelectNavReq request, CancelToken ct) {
    return WithScopes([=, this](this auto, AsyncScopes& scopes) -> Task<BaseNavReq> {
        auto& screen = scopes.Add(SlotSelectScreen::Instantiate(_gameServerClient, _garageState, request.LastSlot));
        const Completion<BaseNavReq> next;
        screen.OnSlotClick.Add([next](const auto& slot) { next.TrySet(ModSelectNavReq{slot}); });
        screen.WhatsNewClick.Add([next] { next.TrySet(WhatsNewModSelectNavReq{}); });
        screen.OnBackClicked.Add([next] { next.TrySet(HomeNavReq{}); });
        co_return co_await Attach(next.Get(), ct);
    });
}

SlotSelectScreen& SlotSelectScreen::Instantiate(const Ref<GameServerClient>& gameServerClient,
                                                const Ref<GarageState>& garageState,
                                                const Ref<SlotDefinition>& lastSlot) {
    return Open(CommonTemplates::Ui().SlotSelectScreen, gameServerClient, garageState, lastSlot);
}

void SlotSelectScreen::Setup(const Ref<SlotDefinition>& lastSlot) {
    _lastSlot = lastSlot;
    _slotLabelTemplate->Owner().SetActive(false);
    Frame(_cameraOffset);
    _cameraInputOverrideRequest = _garageState->CameraController().OverrideInputHandlerScope(_cameraInput);
    _whatsNewButton->Owner().SetActive(EditedCar().CarNewAlerts->AnyNewEarnablesOfType<ModDefinition>());
    _whatsNewButton->OnClick().Add(this, [this] { WhatsNewClick(); });
    Appear();
    CreateLabels().Forget();
}

Task<> SlotSelectScreen::PreDisposeDestroyAsync() {
    _cameraInputOverrideRequest.Dispose();
    return StageScreen::PreDisposeDestroyAsync();
}

// ---------------------------------------------------------------------------------------------------------------------
// Labels

std::vector<Ref<ModDefinition>> SlotSelectScreen::ModsOf(const Ref<SlotDefinition>& slot) const {
    auto mods = CarItems::GetAllCompatibleItems<ModDefinition>(*Build().CarDefinition);
    std::erase_if(mods, [&](const auto& mod) { return mod->PrimarySlot() != slot; });
    return mods;
}

bool SlotSelectScreen::HasChoice(const Ref<SlotDefinition>& slot) const { return ModsOf(slot).size() > 1; }

Task<> SlotSelectScreen::CreateLabels() {
    co_await _garageState->WaitUntilCarSpawned({}, DestroyToken());
    if (!_garageState->GetCar()) co_return;
    const auto anchors = _garageState->GetCar()->Owner().GetAllInChildren<SlotLabelAnchor>();
    std::vector<Ref<SlotDefinition>> named;
    for (auto* anchor : anchors) {
        const auto* own = anchor->As<SlotLabelAnchorOverride>();
        if (!own || !HasChoice(own->SlotDefinition)) continue;
        named.push_back(own->SlotDefinition);
        CreateLabel(own->SlotDefinition, anchor);
    }
    for (auto* anchor : anchors) {
        const auto* place = anchor->Owner().GetInParents<SlotDefinitionAnchor>();
        if (anchor->As<SlotLabelAnchorOverride>() || !place) continue;
        if (HasChoice(place->SlotDefinition) && ListUtility::IndexOf(named, place->SlotDefinition) < 0)
            CreateLabel(place->SlotDefinition, anchor);
    }
    const auto placeOf = [](const auto& label) { return label->Place(); };
    for (const auto& label : _labels) label->IsOnlyOne = std::ranges::count(_labels, label->Place(), placeOf) == 1;
    UiAnimationUtility::QueueIntroAnimation(Owner(), *_labelsIntroAnimation);
}

void SlotSelectScreen::CreateLabel(const Ref<SlotDefinition>& slot, const Ref<SlotLabelAnchor>& anchor) {
    const auto isOfSlot = [&](const auto& mod) { return mod->PrimarySlot() == slot; };
    const auto fittedIn = [&](const CarBuild& build) {
        const auto found = std::ranges::find_if(build.InstalledModDefinitions, isOfSlot);
        return found == build.InstalledModDefinitions.end() ? Ref<ModDefinition>() : *found;
    };
    const bool anyNew = EditedCar().CarNewAlerts->AnyNewEarnables([&](auto& item) {
        const auto* mod = dynamic_cast<const ModDefinition*>(&item);
        return mod && isOfSlot(mod);
    });
    const auto mods = ModsOf(slot);
    const GameDataItemDisplayQueryResolver resolver(_gameServerClient->GameData(), &EditedCar(),
                                                    ItemDisplayFeatures::None);
    const auto owned = std::ranges::count_if(mods, [&](const auto& mod) { return resolver.IsOwned(mod); });
    auto& label = InstancingStage::InstantiateUiTemplate(*_slotLabelTemplate, [&](SlotLabel& copy) {
        copy.Setup(slot, anchor, anyNew, fittedIn(*Session().InitialBuild) != fittedIn(Build()), int(owned),
                   int(mods.size()));
        copy.Owner().GetComponent<Selectable>()->TakesFocusFirst = slot == _lastSlot;
    });
    label.OnClick.Add(this, [this](const auto& clicked) { OnSlotClick(clicked); });
    _labels.emplace_back(&label);
}

void SlotSelectScreen::LateUpdate() {
    const auto isFarther = [](const auto& a, const auto& b) { return a->GetDepth() > b->GetDepth(); };
    if (std::ranges::is_sorted(_labels, isFarther)) return;
    std::ranges::stable_sort(_labels, isFarther);
    for (int i = 0; i < int(_labels.size()); ++i) _labels[std::size_t(i)]->Owner().SetSiblingIndex(i);
}
