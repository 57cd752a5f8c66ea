/*
 * Activates the field at most once per enabling, with the caret at its end.
 */
#include "ui/CursorFirst.h"

#include "engine/controls/Focus.h"
#include "engine/controls/InputField.h"
#include "ui/PlayersHand.h"

REGISTER_TYPE(CursorFirst);

void CursorFirst::Update() {
    auto* field = Owner().GetComponent<InputField>();
    if (_isDone || !Focus::Reaches(*field)) return;
    // The one try is used up even if the next check declines: picking up a keyboard later changes
    // nothing.
    _isDone = true;
    if (!field->TakesFocusFirst || PlayersHand::Holds() != Hand::Keyboard) return;
    field->Activate();
    field->MoveCaretToEnd();
}
