/*
 * Starts the interface, crash reports and links, in that order; the last may handle a link at
 * once.
 */
#include "SetUp.h"

#include "app/QvrCrashReportManager.h"
#include "app/links/GameInboundLinks.h"

void SetUpApp() {
    SetUpUi();
    QvrCrashReportManager::Init();
    InboundLinkManager::InitOnLoad(GameInboundLinks());
}
