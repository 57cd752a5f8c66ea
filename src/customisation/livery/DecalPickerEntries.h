// The entries of the decal editor's lists. A tap is only reported, also where the car does not own the pack.
#pragma once
#include "customisation/livery/DecalUiImage.h"
#include "store/DecalPackDisplay.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/QvrUiClickHandler.h"

// A pack in the list. It keeps no flag for its selection: IsChosen asks the animation state, which
// SetSelectionState sets.
class DecalPackPickerEntry final : public Component, public IQvrUiClickHandler, public IFocusChoice {
public:
    Event<Ref<::DecalPackDefinition>> OnClick;
    // The leading :: in the type is needed, because inside this class the plain name means this
    // method.
    const Ref<::DecalPackDefinition>& DecalPackDefinition() const { return _decalPackDefinition; }
    void Setup(const Ref<::DecalPackDefinition>& decalPackDefinition, bool isOwned);
    void SetSelectionState(bool isSelected, bool init);
    bool IsChosen() const override { return _selectedDeselected.Showing(); }
    // Reports the pack of the last Setup. Whether it may be opened is for the listener to decide.
    void OnQvrClick() override { OnClick(_decalPackDefinition); }
    FIELDS(DecalPackPickerEntry, _lockedRoot, _selectedDeselected, _decalPackDisplay)

private:
    Ref<SceneObject> _lockedRoot;
    IntroOutroAnimationState _selectedDeselected;
    Ref<DecalPackDisplay> _decalPackDisplay;
    Ref<::DecalPackDefinition> _decalPackDefinition;
};

// A decal in the list. Entries of this kind are reused for other decals, so what counts at a tap
// is the last Setup.
class DecalPickerEntry final : public Component, public IQvrUiClickHandler, public IFocusChoice {
public:
    Event<Ref<::DecalDefinition>> OnClick;
    const Ref<::DecalDefinition>& DecalDefinition() const { return _decalDefinition; }
    void Setup(const Ref<::DecalDefinition>& decalDefinition, bool isOwned);
    void SetSelectionState(bool isSelected, bool init);
    bool IsChosen() const override { return _selected; }
    void OnQvrClick() override { OnClick(_decalDefinition); }
    FIELDS(DecalPickerEntry, _lockedRoot, _selectedDeselected, _selectAnimation, _decalUiImage)

private:
    Ref<SceneObject> _lockedRoot;
    IntroOutroAnimationState _selectedDeselected;
    Ref<AnimationSequence> _selectAnimation;
    Ref<DecalUiImage> _decalUiImage;
    Ref<::DecalDefinition> _decalDefinition;
    // Kept beside the animation state, because SetSelectionState needs the previous value to tell
    // a new selection from a repeated one.
    bool _selected = false;
};
