// Opens a page outside the game, always the same one.
#pragma once
#include "ui/QvrUiClickHandler.h"

class OpenUrlOnClick final : public Component, public IQvrUiClickHandler {
public:
    void OnQvrClick() override;
    FIELDS(OpenUrlOnClick, _url)

private:
    std::string _url;
};
