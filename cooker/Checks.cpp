/*
 * Keeps the checks in one list that is made on first use, so that static initialisers elsewhere
 * can add to it.
 */
#include "cooker/Checks.h"

namespace cook {

static std::vector<std::function<void(Findings&)>>& All() {
    static auto& checks = *new std::vector<std::function<void(Findings&)>>;
    return checks;
}
const std::vector<std::function<void(Findings&)>>& Checks() { return All(); }

bool AddCheck(std::function<void(Findings&)> check) {
    All().push_back(std::move(check));
    return true;
}

}  // namespace cook
