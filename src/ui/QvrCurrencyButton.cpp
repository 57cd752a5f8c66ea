/*
 * Holds the button's type registration; the class defines no methods of its own.
 */
#include "ui/QvrCurrencyButton.h"

REGISTER_TYPE(QvrCurrencyButton);
