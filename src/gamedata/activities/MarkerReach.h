// How near a car has to come to a marker to collect it. The server looks whether it did.
#pragma once

inline constexpr float MarkerReach = 7.5f;  // metres
