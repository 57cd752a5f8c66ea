#include "SetUp.h"

#include "app/QvrCrashReportManager.h"

void SetUpApp() {
    SetUpUi();
    QvrCrashReportManager::Init();
}
