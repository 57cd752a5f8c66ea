// What the parts of the game add to the engine before the first frame. Each function does it for its part and calls
// that of the part below. The game's programs start with SetUpGame; tests do with the highest one that they know.
#pragma once

void SetUpFoundation();
void SetUpGamedata();
void SetUpModel();
void SetUpCars();
void SetUpWorld();
void SetUpUi();
void SetUpApp();
void SetUpGame();
