/*
 * Swaps the text once, on Awake, so CodesComeByMail must be set before then.
 */
#include "flows/dialogs/CodeNote.h"

#include "flows/AccountDialogs.h"

REGISTER_TYPE(CodeNote);

void CodeNote::Awake() {
    if (VerificationCodeDialogBuilder::CodesComeByMail) return;
    Owner().GetComponent<TextLocalizer>()->SetLocalizedString(_withoutMail.Get());
}
