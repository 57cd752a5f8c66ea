// On a first evening the graphics driver compiles each shader for what it is drawn with, its vertices, textures and
// target, when that comes up: the picture would stand still for up to 70 ms. Later it finds the result on the disk. So
// what no place shows in its first picture is drawn unseen while the game loads.
#pragma once
#include "engine/core/Task.h"

Task<> RehearseFirstDraws(CancelToken ct);  // one in each frame in which the screen is black
// Cars are compiled anew for each quality: for the one of now, and whenever the player changes it. Where the processor
// draws that takes seconds, so the benchmark should have decided.
Task<> RehearseCars(CancelToken ct);
