// Tools behind one tab, of which one is open at a time. They get no updates and no clean-up.
#pragma once
#include "customisation/livery/DecalLayerEditScreen.h"

class CompositeTool final : public DecalLayerEditScreen::Tool {
public:
    void SetupTool(DecalLayerEditScreen::ScreenState& screenState) override;
    void OnToolOpened() override;
    void OnToolClosed() override;
    void OpenOwnToolByType(std::type_index type);
    FIELDS_OF_DERIVED(CompositeTool, DecalLayerEditScreen::Tool, _tools)

private:
    std::vector<std::unique_ptr<Tool>> _tools;
};
