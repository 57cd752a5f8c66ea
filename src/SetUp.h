// What the parts of the game add to the engine before the first frame. Each function does it for its part and calls
// that of the part below. App::Reset calls the one that App::SetUp names: the game's programs name SetUpGame, and the
// tests of a part that part's own, so that they run the frame that players run.
#pragma once

void SetUpFoundation();
void SetUpGamedata();
void SetUpModel();
void SetUpCars();
void SetUpWorld();
void SetUpUi();
void SetUpApp();
void SetUpGame();
