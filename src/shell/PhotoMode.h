// Photo mode needs high quality, wherever it begins.
#pragma once
#include "engine/core/Task.h"
#include "foundation/LocalizedString.h"

// Where it is not there, the player has read why.
Task<bool> MayTakePhotos(Ref<LocalizedString> whyNot, CancelToken ct);
