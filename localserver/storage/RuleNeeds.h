// What the rules look up in the definitions without asking whether it is there.
#pragma once
#include <string>
#include <vector>

// One line for each place that names nothing: "first_contract: Races names nothing". Of the current definitions.
std::vector<std::string> FindRuleGaps();
