// These screens are being built: until then their steps lead back. The file goes with the last of them.
#include "customisation/CustomisationProcess.h"

using Process = CustomisationProcess;

Task<Process::BaseNavReq> Process::Do(SlotSelectNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(ModSelectNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(WhatsNewModSelectNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(UpgradeNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<bool> Process::DoCheckoutScreen(CancelToken) { co_return true; }
