/*
 * Shows a decal pack's card with its name, its number of decals and a preview that moves on at
 * intervals. Setup schedules the next change before it calls ShowPreview; with a time that has
 * already passed, the preview would move on at once.
 */
#include "store/DecalPackDisplay.h"

#include <cmath>

#include "engine/core/Time.h"
#include "foundation/TextFormat.h"
#include "foundation/ui/TextLocalizer.h"

REGISTER_TYPE(DecalPackDisplay);

void DecalPackDisplay::Setup(const Ref<DecalPackDefinition>& decalPackDefinition,
                             const IItemDisplayQueryResolver& queryResolver) {
    _decalPackDefinition = decalPackDefinition;
    if (_packName) TextLocalizerUtility::Localize(*_packName, decalPackDefinition->Name);
    ItemMarks::ShowText(_decalCount, FormatText("{0}", decalPackDefinition->DecalDefinitions.size()));
    ScheduleChange();
    ShowPreview();
    SetupCarItemDisplay(decalPackDefinition, queryResolver);
}

// The next whole multiple of the interval.
void DecalPackDisplay::ScheduleChange() {
    const double now = Time::UnscaledNow(), interval = _decalChangeInterval;
    // With an interval of 3, a card set up at 10.5 changes at 10.5 - 1.5 + 3 = 12. Cards with the
    // same interval therefore change together, whenever they were set up.
    _nextDecalChangeTime = now - std::fmod(now, interval) + interval;
}

void DecalPackDisplay::ShowPreview() {
    if (!_decalPackDefinition || !_decalPackPreview) return;
    _decalPackPreview->SetDecalPackDefinition(_decalPackDefinition);
    if (Time::UnscaledNow() < _nextDecalChangeTime) return;
    ScheduleChange();
    // The index only grows here; the preview wraps it round its entries.
    _decalPackPreview->SetIndex(_decalPackPreview->Index() + 1);
    if (_decalChangeAnimation) _decalChangeAnimation->Play();
}
