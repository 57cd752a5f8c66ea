/*
 * Decides whether a token check brought a replacement; a blank text counts as none.
 */
#include "backend/wire/Responses.h"

#include "foundation/StringUtility.h"

bool ValidateLoginTokenResponse::ReplacementTokenProvided() const { return !StringUtility::IsBlank(ReplacementToken); }
