// The car with a label at each place for which it has a choice of parts.
#pragma once
#include "customisation/CustomisationScreen.h"
#include "customisation/parts/SlotLabel.h"
#include "ui/QvrButton.h"

class SlotSelectScreen final : public CustomisationScreen {
public:
    static SlotSelectScreen& Instantiate(const Ref<GameServerClient>& gameServerClient,
                                         const Ref<GarageState>& garageState,
                                         const Ref<SlotDefinition>& lastSlot = {});  // there keys begin

    Event<Ref<SlotDefinition>> OnSlotClick;
    Event<> WhatsNewClick;
    Task<> PreDisposeDestroyAsync() override;
    void LateUpdate() override;
    FIELDS_OF_DERIVED(SlotSelectScreen, AnimatedScreen, _whatsNewButton, _slotLabelTemplate, _labelsIntroAnimation,
                      _cameraInput, _cameraOffset)

private:
    friend CustomisationScreen;
    void Setup(const Ref<SlotDefinition>& lastSlot);
    Task<> CreateLabels();
    void CreateLabel(const Ref<SlotDefinition>& slot, const Ref<SlotLabelAnchor>& anchor);
    std::vector<Ref<ModDefinition>> ModsOf(const Ref<SlotDefinition>& slot) const;
    bool HasChoice(const Ref<SlotDefinition>& slot) const;

    Ref<QvrButton> _whatsNewButton;
    Ref<SlotLabel> _slotLabelTemplate;
    Ref<AnimationSequence> _labelsIntroAnimation;
    Ref<UiDragEventGenerator> _cameraInput;
    CameraFramingPlacementPair _cameraOffset;
    Ref<SlotDefinition> _lastSlot;
    Scope _cameraInputOverrideRequest;
    std::vector<Ref<SlotLabel>> _labels;  // the farthest first, so that near ones lie over them
};
