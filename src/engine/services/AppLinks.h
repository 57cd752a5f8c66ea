// Links that open the app. The system starts the program with the link; if it runs already, the new one hands the link
// over and ends.
#pragma once
#include "engine/core/Event.h"

class AppLinks {
public:
    // At the start, with the link that the program was started with, or none. Says false where another one runs and has
    // taken the link: then end.
    static bool Begin(const std::string& link);
    static void End();

    static const std::string& LaunchLink();
    static Event<std::string> OnLink;  // one that came while the program ran
};
