// What the game reads as people write it. "ui/Dialog.template.json" is the template "ui/Dialog".
#include <filesystem>

#include "cooker/Generator.h"

namespace cook {
namespace {

const bool KnowsDocuments = AddGenerator({.name = "document",
                                          .pattern = "*.json",
                                          .run =
                                              [](Job& job) {
                                                  // "ui/Dialog.template.json" has the stem
                                                  // "Dialog.template", whose extension ".template"
                                                  // gives the kind "template". A plain "notes.json"
                                                  // leaves no kind and is refused.
                                                  const auto name = std::filesystem::path(job.Path()).stem();
                                                  const auto kind = name.extension().string();
                                                  // The test for empty must come first, as substr(1)
                                                  // would throw on an empty text.
                                                  if (kind.empty() || !Assets::KnowsKind(kind.substr(1)))
                                                      throw std::runtime_error("there is no such kind of document");
                                                  job.Add(job.Key(), kind.substr(1), job.Read());
                                              },
                                          .isChecked = true});

// The bytes go into the pack as they are read. The ending is part of the name, so ".ogg" and
// ".wav" are two generators though both make sounds. The lambda copies the kind because it
// outlives this call.
bool AddFiles(const std::string& ending, const std::string& kind) {
    return AddGenerator({.name = kind + "s from " + ending,
                         .pattern = "*" + ending,
                         .run = [kind](Job& job) { job.Add(job.Key(), kind, job.Read()); },
                         .isChecked = true});
}
const bool KnowsVorbis = AddFiles(".ogg", "sound");
const bool KnowsWaves = AddFiles(".wav", "sound");
const bool KnowsShaders = AddFiles(".glsl", "shader");
const bool KnowsVectors = AddFiles(".svg", "sprite");

}  // namespace
}  // namespace cook
