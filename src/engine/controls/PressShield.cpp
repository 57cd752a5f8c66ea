#include "engine/controls/PressShield.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(PressShield);

void PressShield::OnEnable() { _since = Time::UnscaledNow(); }

float PressShield::TimeLeft(const SceneObject& object) {
    float left = 0;
    for (const auto* each = &object; each; each = each->Parent())
        for (const auto* component : each->Components())
            if (const auto* shield = component->As<PressShield>(); shield && shield->IsActiveAndEnabled())
                left = std::max(left, shield->Seconds - float(Time::UnscaledNow() - shield->_since));
    return left;
}
