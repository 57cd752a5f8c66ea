/*
 * Keeps an icon where its entry's location provider says it is. Setup binds entry and district,
 * Update asks the provider again each frame, and the overlay component turns the answer into a
 * position on the map in its LateUpdate.
 */
#include "map/layout/MinimapIcon.h"

#include "map/layout/OverlayUi.h"

REGISTER_TYPE(MinimapIcon);

void MinimapIcon::Setup(const Ref<WorldMapDistrict>& district,
                        std::shared_ptr<const MinimapIconCollection::IconEntry> entry) {
    _overlayOnDistrictPosition = &Owner().GetOrAddComponent<OverlayUiOnDistrictPosition>();
    _overlayOnDistrictPosition->WorldMapDistrict = district;
    _entry = std::move(entry);
    // Has to come before SyncPosition, which would otherwise place the icon with old values.
    TakeLocation();
    _overlayOnDistrictPosition->SyncPosition();
    PlayIntro();
}

void MinimapIcon::Update() {
    if (_entry) TakeLocation();
}

void MinimapIcon::TakeLocation() {
    _overlayOnDistrictPosition->PositionInDistrict = _entry->LocationProvider->PositionInDistrict();
    _overlayOnDistrictPosition->Rotation = _entry->LocationProvider->Rotation();
    _overlayOnDistrictPosition->RotationInDistrict = _entry->LocationProvider->RotationInDistrict();
}
