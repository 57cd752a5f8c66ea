// Turns the world's picture into what the screen shows: bloom and whatever the volumes ask for.
#pragma once
#include "engine/render/RenderTexture.h"

void Develop(const RenderTexture& picture, RenderTexture* target);
