// Turns the content folder into a pack that the game loads. Only what changed is made again. Where anything is wrong
// the pack that is there stays as it is.
#pragma once
#include <functional>
#include <string>
#include <vector>

namespace cook {

struct Report {
    std::vector<std::string> problems;  // each names file, object and field
    int documents = 0, cooked = 0;
    bool Succeeded() const { return problems.empty(); }
};

// Says how many documents are done, from any thread. One at a time cooks into a folder; others wait.
using Progress = std::function<void(int done, int documents)>;
Report Cook(const std::string& contentFolder, const std::string& packFolder, const Progress& progress = {});

}  // namespace cook
