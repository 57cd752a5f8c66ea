// What tools/picture can show by name, besides the templates of the pack. Give a static's value to Add.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Task.h"
#include "engine/math/Math.h"

class Showcase {
public:
    // Puts the thing into the active scene, at its spot. Where it brings no camera, one is placed before it.
    using Exhibit = std::function<Task<>(std::string rest, Pose spot)>;
    // A name that ends with a stroke stands for all that begin with it: "car/" gets the rest, "nibbet". Examples are
    // such rests.
    struct Name {
        std::string name;
        std::vector<std::string> examples;
        Name(std::string name, std::vector<std::string> examples = {})
            : name(std::move(name)), examples(std::move(examples)) {}
        Name(const char* name) : name(name) {}
    };
    static bool Add(Name name, Exhibit show);
    static std::vector<std::string> Names();
    static void AddFloor();                           // unseen, for what would fall where there is no street
    static Task<> Show(std::string name, Pose spot);  // throws where there is nothing of that name
};
