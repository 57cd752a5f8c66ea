// A row of keys to a district: those that a car has are lit. The row only grows; what is too many is hidden.
#pragma once
#include "ui/QvrControls.h"

void ShowKeyPips(std::vector<Ref<ToggleablePip>>& pips, const ToggleablePip& original, int lit, int total,
                 bool instant);
