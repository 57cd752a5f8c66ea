// For development: somebody who has cars and money and knows the lessons.
#pragma once
#include "localserver/calls/Callers.h"

class SeededPlayer {
public:
    static void Make(Caller& caller);
};
