/*
 * Stores SetUpFoundation in App::SetUp during static initialization, before the tests run.
 */
#include "SetUp.h"

#include "engine/frame/App.h"

static const bool isSet = (App::SetUp = &SetUpFoundation);
