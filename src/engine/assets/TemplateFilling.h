// Lets the cooker watch what a template adds to a component that it got from its base.
#pragma once
#include <functional>

class Component;

// Calls `fill` once. The game has none.
inline void (*AroundFilling)(Component& component, const std::function<void()>& fill) = nullptr;
