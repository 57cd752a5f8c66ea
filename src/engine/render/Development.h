// Turns the world's picture into what the screen shows: bloom and whatever the volumes ask for.
#pragma once
#include "engine/graphics/RenderTexture.h"

// The speed is the eye's, in metres a second.
void Develop(const RenderTexture& picture, RenderTexture* target, float speed);
