#include "map/MinimapSources.h"

#include "map/layout/MinimapIcon.h"
#include "model/DistrictUtilities.h"

using Icons = MinimapIconCollection;

REGISTER_TYPE(MinimapIconSource);
REGISTER_TYPE(MinimapRacePathSource);

void MinimapIconSource::OnEnable() {
    _entry = Icons::Instance().AddScope(std::make_shared<Icons::IconEntry>(
        _iconTemplate, std::make_shared<TransformMinimapIconLocationProvider>(&Owner(), _rotation),
        Icons::Visibility::Minimap));
}

void MinimapRacePathSource::OnEnable() {
    _entry = Icons::Instance().AddScope(std::make_shared<Icons::RacePathEntry>(
        *_racePath, DistrictUtilities::TryDetermineDistrictFromActiveScene(), Icons::Visibility::Minimap));
}
