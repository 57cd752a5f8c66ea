// These screens are being built: until then their steps lead back. The file goes with the last of them.
#include "customisation/CustomisationProcess.h"

using Process = CustomisationProcess;

Task<Process::BaseNavReq> Process::Do(WheelsNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(WheelsPaintHomeNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(WheelsPaintEditPaintNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(CaliperColorNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(BasePaintNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(BadgesNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(StanceHomeNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(SuspensionNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(CamberNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(NeonsHomeNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(NeonLayoutNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(NeonPulseStyleNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(NeonDualColorStyleNavReq, CancelToken) { co_return HomeNavReq{}; }
