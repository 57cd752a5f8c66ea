// Rules that the whole content must keep, beyond what each document's type says. They run when everything is cooked and
// can be loaded by key. Each registers itself:
//
//   static const bool Known = AddCheck([](Findings& findings) {
//       if (...) findings.Add("definitions/cars/nibbet", "it is sold nowhere");
//   });
#pragma once
#include <functional>
#include <string>
#include <vector>

namespace cook {

class Findings {
public:
    // The key of the asset that is wrong: the build fails.
    void Add(std::string key, std::string problem) { problems.push_back({std::move(key), std::move(problem)}); }

    struct Finding {
        std::string key, text;
    };
    std::vector<Finding> problems;
};

bool AddCheck(std::function<void(Findings&)> check);
const std::vector<std::function<void(Findings&)>>& Checks();

}  // namespace cook
