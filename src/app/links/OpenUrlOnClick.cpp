/*
 * Hands the component's stored address to QvrLinkvane on a click, without waiting for the result.
 */
#include "app/links/OpenUrlOnClick.h"

#include "app/links/QvrLinkvane.h"

REGISTER_TYPE(OpenUrlOnClick);

void OpenUrlOnClick::OnQvrClick() { QvrLinkvane::Open(_url).Forget(); }
