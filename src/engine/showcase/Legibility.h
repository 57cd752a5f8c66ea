// Finds texts that players cannot read on the screen as it is: cut, shrunk, covered, or crossed by others.
//
// What is meant, and no flaw:
//  - a list cuts its rows where it ends, as long as it scrolls on there
//  - what fills the screen is the ground of a new layer: nobody reads what lies below it
//  - what players wrote may end in "…"
//  - what fades in or out is on its way
#pragma once
#include <string>
#include <vector>

class Legibility {
public:
    struct Flaw {
        std::string text;   // as it is read
        std::string place;  // the path of its object
        std::string fault;  // what is wrong, and by how much
    };
    static std::vector<Flaw> Find();
};
