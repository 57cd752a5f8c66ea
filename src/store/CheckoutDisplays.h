// The cards of the checkout for changes that are no item: badges, livery, wheels and callipers; and the colours of a
// wheel.
#pragma once
#include "gamedata/carbuild/CarWheels.h"
#include "model/Livery.h"
#include "store/ItemDisplayTemplateSet.h"
#include "ui/CurrencyBundleDisplay.h"

// Named only, since the card below holds it by Ref; code that reaches into one needs its full
// definition.
class WheelsDisplay;

// Derives from the plain base and not from CarItemDisplay, so it has no marks for owned, new,
// locked or installed, and brings a price display of its own.
class BadgeChangeDisplay final : public ItemDisplayBase {
public:
    void Setup();
    FIELDS_OF_DERIVED(BadgeChangeDisplay, ItemDisplayBase, _costDisplay)

private:
    Ref<CurrencyBundleDisplay> _costDisplay;
};

// Shows what its template shows.
class CaliperPaintDisplay final : public ItemDisplayBase {
public:
    void Setup() {}
    FIELDS_OF_DERIVED(CaliperPaintDisplay, ItemDisplayBase, _costDisplay)

private:
    Ref<CurrencyBundleDisplay> _costDisplay;
};

class LiveryChangeDisplay final : public ItemDisplayBase {
public:
    // Cost and complexity both come from the caller, so the card needs neither the livery itself
    // nor a resolver.
    void Setup(const CurrencyBundle& cost, LiveryComplexity complexity);
    FIELDS_OF_DERIVED(LiveryChangeDisplay, ItemDisplayBase, _costDisplay, _complexityType, _noComplexity,
                      _lowComplexity, _mediumComplexity, _highComplexity, _tooComplex)

private:
    Ref<CurrencyBundleDisplay> _costDisplay;
    Ref<Label> _complexityType;
    Ref<LocalizedString> _noComplexity, _lowComplexity, _mediumComplexity, _highComplexity, _tooComplex;
};

class WheelChangeDisplay final : public ItemDisplayBase {
public:
    // Front and rear come as two definitions even when both are the same wheel.
    void Setup(const Ref<WheelDefinition>& frontWheelDefinition, const Ref<WheelDefinition>& rearWheelDefinition,
               const IItemDisplayQueryResolver& itemDisplayQueryResolver);
    FIELDS_OF_DERIVED(WheelChangeDisplay, ItemDisplayBase, _costDisplay, _activeWhenSameWheels, _inactiveWhenSameWheels,
                      _frontWheelDisplay, _rearWheelDisplay)

private:
    Ref<CurrencyBundleDisplay> _costDisplay;
    // Lists, so that several objects of the template can belong to either case.
    std::vector<Ref<SceneObject>> _activeWhenSameWheels, _inactiveWhenSameWheels;
    Ref<WheelsDisplay> _frontWheelDisplay, _rearWheelDisplay;
};

// Unlike the other cards here it has no price display, and its Setup takes neither a cost nor a
// resolver.
class WheelPaintDisplay final : public ItemDisplayBase {
public:
    void Setup(const CarWheelPaint& wheelPaint);
    FIELDS_OF_DERIVED(WheelPaintDisplay, ItemDisplayBase, _linkedRimSpokeColorTargets, _unlinkedSpokeColorTargets,
                      _unlinkedRimColorTargets, _caliperColorTargets, _linkedRimSpokeRoot, _unlinkedRimRoot,
                      _unlinkedSpokeRoot)

private:
    // Rim and spokes have one list for a shared colour and two for separate ones; each may hold
    // several graphics.
    std::vector<Ref<Graphic>> _linkedRimSpokeColorTargets, _unlinkedSpokeColorTargets, _unlinkedRimColorTargets,
        _caliperColorTargets;
    // Callipers have colour targets but no root, as linking concerns only rim and spokes.
    Ref<SceneObject> _linkedRimSpokeRoot, _unlinkedRimRoot, _unlinkedSpokeRoot;
};
