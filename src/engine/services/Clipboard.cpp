#include "engine/services/Clipboard.h"

#include <SDL2/SDL.h>

// Without a window there is no system clipboard: then it is the program's own.
static std::string own;

std::string Clipboard::Text() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return own;
    char* text = SDL_GetClipboardText();
    const std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Clipboard::SetText(const std::string& text) {
    own = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}
