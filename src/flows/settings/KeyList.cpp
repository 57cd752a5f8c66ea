/*
 * Builds a row under its own object for each entry of Lines, once, when it awakes.
 */
#include "flows/settings/KeyList.h"

#include "ui/TemplateReference.h"

REGISTER_TYPE(KeyLine);
REGISTER_TYPE(KeyList);

static const TemplateReference<KeyLine> Original{"ui/flows/KeyLine"};

void KeyList::Awake() {
    for (const auto& line : Lines) {
        auto& copy = Instantiate(Original.Get(), &Owner());
        copy.Keys->Show(line.Keys);
        copy.What->SetLocalizedString(line.What.Get());
        auto& place = *copy.Owner().GetComponent<LayoutElement>();
        // The gap is made part of the row: a minimum of 40 and a gap of 12 give 52, of which the
        // top padding takes 12.
        const float height = place.Min(1) + line.GapBefore;
        place.SetMin(1, height), place.SetPreferred(1, height);
        copy.Owner().GetComponent<LinearLayoutGroup>()->SetPadding({.Top = int(line.GapBefore)});
    }
}
