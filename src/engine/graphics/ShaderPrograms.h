// What the graphics device made of a shader: a program for each pass and choice of keywords that was drawn with, and
// for each number that is built in.
#pragma once
#include <map>

#include "engine/graphics/Material.h"
#include "engine/graphics/ShaderProgram.h"

class ShaderPrograms final : public DeviceCopy {
public:
    // For a renderer with these values; none where it does not compile.
    static ShaderProgram* For(const Material& material, int pass, const ShaderValues* values = nullptr);
    // Of every shader, in all the ways in which materials may ask for it.
    static void CompileAll();
    // Those that are drawn with in the quality of now, so that none is compiled while somebody looks. Others go: each
    // takes a megabyte. Drivers finish them when they are first drawn with: whatever the next frame shows is drawn with
    // every number that is built in.
    static void CompileExpected();
    static inline bool AreRehearsed = false;
    // A shader with many keywords says which choices of them come up.
    using Choices = std::vector<std::vector<PropertyId>>;
    static bool Expect(const char* shader, Choices (*choices)());

    using DeviceCopy::DeviceCopy;

private:
    void ForgetOtherQuality(const Shader& shader);

    std::map<std::uint64_t, std::unique_ptr<ShaderProgram>> _programs;  // by keywords, number and pass
};
