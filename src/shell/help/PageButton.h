// Turns the page of a list of panels. It is disabled where there is no further one.
#pragma once
#include "ui/ExpandingPanelList.h"
#include "ui/QvrButton.h"

class PageButton final : public Component {
public:
    Ref<ExpandingPanelList> Panels;
    Ref<QvrButtonBase> Button;
    std::int32_t Step = 1;

    void Awake() override;
    FIELDS(PageButton, Panels, Button, Step)
};
