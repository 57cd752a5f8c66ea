#pragma once

namespace cook {

constexpr float DriftTrialSeconds = 40;  // all of them

}  // namespace cook
