// These screens are being built: until then their steps lead back. The file goes with the last of them.
#include "customisation/CustomisationProcess.h"

using Process = CustomisationProcess;

Task<Process::BaseNavReq> Process::Do(DecalLayersNavReq, CancelToken) { co_return HomeNavReq{}; }
Task<Process::BaseNavReq> Process::Do(DecalLayerEditNavReq, CancelToken) { co_return HomeNavReq{}; }
