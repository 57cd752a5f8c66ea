// Lists in a template are added to those of its base. Who meant to replace them repeats what is there already: a screen
// comes in twice, a label jumps.
#pragma once
#include <functional>

class Component;

namespace cook {

// Throws where an entry is of the same type and for the same things as one that the component had before.
void FillWithoutRepeats(Component& component, const std::function<void()>& fill);

}  // namespace cook
