/*
 * Fills the cards that stand for changes at the checkout: badge, livery, wheels and wheel paint.
 * The prices of badges and wheels are looked up in MetagameData, while the livery's price comes
 * from the caller. A card need not have each of its price displays, wheel displays and colour
 * targets, so those are checked before use.
 */
#include "store/CheckoutDisplays.h"

#include "foundation/ui/TextLocalizer.h"
#include "gamedata/GameDatabase.h"
#include "model/metagame/MetagameData.h"
#include "store/PartDisplays.h"

REGISTER_TYPE(BadgeChangeDisplay);
REGISTER_TYPE(CaliperPaintDisplay);
REGISTER_TYPE(LiveryChangeDisplay);
REGISTER_TYPE(WheelChangeDisplay);
REGISTER_TYPE(WheelPaintDisplay);

void BadgeChangeDisplay::Setup() {
    if (_costDisplay) _costDisplay->SetCurrencyBundle(GameDatabase::First<MetagameData>().BadgeChangeCost);
}

void LiveryChangeDisplay::Setup(const CurrencyBundle& cost, LiveryComplexity complexity) {
    if (_costDisplay) _costDisplay->SetCurrencyBundle(cost);
    // Indexed by the number of the complexity, so the order here has to follow that of
    // LiveryComplexity: number 2 picks _mediumComplexity.
    const Ref<LocalizedString>* texts[] = {&_noComplexity, &_lowComplexity, &_mediumComplexity, &_highComplexity,
                                           &_tooComplex};
    if (_complexityType) TextLocalizerUtility::Localize(*_complexityType, *texts[int(complexity)]);
}

void WheelChangeDisplay::Setup(const Ref<WheelDefinition>& frontWheelDefinition,
                               const Ref<WheelDefinition>& rearWheelDefinition,
                               const IItemDisplayQueryResolver& itemDisplayQueryResolver) {
    if (_costDisplay) _costDisplay->SetCurrencyBundle(GameDatabase::First<MetagameData>().WheelChangeCost);
    if (_frontWheelDisplay) _frontWheelDisplay->Setup(frontWheelDefinition, itemDisplayQueryResolver);
    if (_rearWheelDisplay) _rearWheelDisplay->Setup(rearWheelDefinition, itemDisplayQueryResolver);
    // The same definition at both ends counts as one kind of wheel. Both wheel displays are filled
    // either way; the two lists only switch what stands around them.
    const bool isSame = frontWheelDefinition == rearWheelDefinition;
    for (const auto& each : _activeWhenSameWheels) ItemMarks::Show(each, isSame);
    for (const auto& each : _inactiveWhenSameWheels) ItemMarks::Show(each, !isSame);
}

void WheelPaintDisplay::Setup(const CarWheelPaint& wheelPaint) {
    const bool isLinked = wheelPaint.SpokeRimLinked();
    ItemMarks::Show(_linkedRimSpokeRoot, isLinked);
    ItemMarks::Show(_unlinkedRimRoot, !isLinked);
    ItemMarks::Show(_unlinkedSpokeRoot, !isLinked);
    const auto paint = [](const std::vector<Ref<Graphic>>& targets, Colour colour) {
        for (const auto& target : targets)
            if (target) target->SetColour(colour);
    };
    // Linked rims take the spokes' paint, so the rim's own colour goes to the unlinked targets
    // alone. The hidden targets are painted, too, which spares a second case here.
    paint(_linkedRimSpokeColorTargets, wheelPaint.SpokePaint().Color);
    paint(_unlinkedSpokeColorTargets, wheelPaint.SpokePaint().Color);
    paint(_unlinkedRimColorTargets, wheelPaint.RimPaint().Color);
    paint(_caliperColorTargets, wheelPaint.CaliperColor());
}
