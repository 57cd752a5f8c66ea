// What the interface shares of the text library.
#pragma once
#include "engine/glyphs/Atlas.h"

struct FT_LibraryRec_;
struct FT_Outline_;

FT_LibraryRec_* FreeTypeLibrary();
// Draws an outline in 64ths of a pixel, and moves it on the way. See VectorShape::Draw.
Atlas::Bitmap DrawOutline(FT_Outline_& outline, Vec2& offset);
// Spreads what a picture covers over its surroundings; the offset moves with its grown edge.
void Blur(Atlas::Bitmap& bitmap, float pixels, Vec2& offset);
