// A place from which several ways lead to editors. Keys begin where they left it the last time.
#pragma once
#include "customisation/CustomisationScreen.h"

class HubScreen : public CustomisationScreen {
public:
    void Awake() override;
    Task<> PreDisposeDestroyAsync() override;
};
