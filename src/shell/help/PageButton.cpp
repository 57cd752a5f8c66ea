#include "shell/help/PageButton.h"

REGISTER_TYPE(PageButton);

void PageButton::Awake() {
    const auto refresh = [this](int page) {
        Button->SetInteractable(page + Step >= 0 && page + Step < Panels->PanelCount());
    };
    refresh(Panels->GetShowingPanelIndex());
    Panels->PanelChange.Add(this, refresh);
    Button->OnClick().Add(this, [this] { Panels->ShowPanel(Panels->GetShowingPanelIndex() + Step, false); });
}
