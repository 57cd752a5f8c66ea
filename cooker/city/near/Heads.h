// Heads of people: faces, hair and hats.
#pragma once
#include "cooker/city/near/Bodies.h"

namespace cook {

enum class Head { ShortHair, LongHair, Bob, Bun, WoollenHat, Cap };

struct HeadLook {
    Head head;
    bool hasBeard, hasGlasses;
    float turned, bowed;  // to their right and down
};
void AddHead(CityModel& model, const HeadLook& look);

}  // namespace cook
