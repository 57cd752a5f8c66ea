// What the graphics device made of a shader: a program for each pass and choice of keywords that was drawn with.
#pragma once
#include <map>

#include "engine/graphics/Material.h"
#include "engine/graphics/ShaderProgram.h"

class ShaderPrograms final : public DeviceCopy {
public:
    static ShaderProgram* For(const Material& material, int pass);  // none where it does not compile
    // Of every shader, in all the ways in which materials may ask for it.
    static void CompileAll();

    using DeviceCopy::DeviceCopy;

private:
    std::map<std::uint64_t, std::unique_ptr<ShaderProgram>> _programs;  // by keywords and pass
};
