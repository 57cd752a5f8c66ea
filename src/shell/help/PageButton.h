// Turns the page of a list of panels. It is disabled where there is no further one.
#pragma once
#include "ui/QvrButton.h"
#include "ui/lists/ExpandingPanelList.h"

class PageButton final : public Component {
public:
    Ref<ExpandingPanelList> Panels;
    Ref<QvrButtonBase> Button;
    std::int32_t Step = 1;

    void Awake() override;
    FIELDS(PageButton, Panels, Button, Step)
};
