// A back button on the screen: the same as the back key of the device.
#pragma once
#include "ui/GlobalBack.h"
#include "ui/QvrUiClickHandler.h"

class GlobalBackOnClick final : public Component, public IQvrUiClickHandler {
public:
    void OnQvrClick() override { GlobalBack::Invoke(); }
    FIELDS(GlobalBackOnClick)
};
