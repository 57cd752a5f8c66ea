#include "SetUp.h"

void SetUpGame() { SetUpApp(); }
