/*
 * Passes the calls for one tab on to the tools in it. Their wish to close goes out as the tab's
 * own, while a wish to change tools is answered among the tab's tools.
 */
#include "customisation/livery/tools/CompositeTool.h"

REGISTER_TYPE(CompositeTool);

void CompositeTool::SetupTool(DecalLayerEditScreen::ScreenState& screenState) {
    Tool::SetupTool(screenState);
    for (const auto& tool : _tools) {
        tool->SetupTool(screenState);
        tool->WantsToClose.Add([this] { WantsToClose(); });
        tool->WantsToChangeTool.Add([this](std::type_index type) { OpenOwnToolByType(type); });
    }
}

void CompositeTool::OpenOwnToolByType(std::type_index type) {
    // Compares the dynamic type, which has to match exactly: the type of a base class finds
    // nothing.
    const auto wanted = std::ranges::find_if(_tools, [&](const auto& tool) { return typeid(*tool) == type; });
    for (auto tool = _tools.begin(); tool != _tools.end(); ++tool)
        if (tool != wanted) (*tool)->Close();
    // For an unknown type the loop above has closed all the tools, and none opens.
    if (wanted == _tools.end()) return;
    (*wanted)->Open();
    (*wanted)->TakeKeys();
}

void CompositeTool::OnToolOpened() {
    Tool::OnToolOpened();
    // front() below needs at least one tool.
    if (_tools.empty()) return WantsToClose();
    _tools.front()->Open();
}

void CompositeTool::OnToolClosed() {
    Tool::OnToolClosed();
    for (const auto& tool : _tools) tool->Close();
}
