// A drive for trying things out, or any view, without the game around it.
#pragma once
#include <string>

#include "engine/core/Task.h"
#include "engine/math/Math.h"

struct BeginningOptions {
    std::string place = "brinehook";  // a district or a room of the pack
    std::string course;               // where the drive begins; empty: where players arrive
    std::string car = "nibbet";
    std::string view;  // a template that is shown instead
};

// Ends with the first view that takes input, or with what keeps it away.
Task<> BeginGame(BeginningOptions options);

// Where players arrive in a district, or where one of its courses starts.
Pose StartOf(const BeginningOptions& options);
