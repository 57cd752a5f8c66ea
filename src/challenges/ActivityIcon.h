// The icon of a race or a challenge on the minimap, in the colour of the contract that asks for it.
#pragma once
#include "driving/MinimapIconCollection.h"

class ActivityIcon {
public:
    void Setup(const ColoredMinimapIconSet& icons, const ActivityDefinition& activity, ContractColor color) {
        _entry = std::make_shared<MinimapIconCollection::IconEntry>(
            icons.GetIcon(color),
            std::make_shared<StaticMinimapIconLocationProvider>(activity.WorldLocation, false, NoRotation),
            MinimapIconCollection::Visibility::Minimap);
    }
    void SetVisible(bool isVisible) const {
        if (!_entry) return;
        auto& icons = MinimapIconCollection::Instance();
        isVisible ? icons.Add(_entry) : icons.Remove(_entry);
    }

private:
    std::shared_ptr<const MinimapIconCollection::IconEntry> _entry;  // none before the set-up
};
