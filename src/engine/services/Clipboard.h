/*
 * Reads and sets clipboard text, with or without a window.
 */
#pragma once
#include <string>

class Clipboard {
public:
    static std::string Text();
    static void SetText(const std::string& text);
};
