// What went wrong while cooking, as people want to read it: one line for each mistake, with its place in the document.
// Most assets need others, and a mistake in the kit's button stops every screen that has one: those are only counted.
#pragma once
#include <functional>
#include <string>
#include <vector>

namespace cook {

struct Mistake {
    std::string path;  // in content/
    std::string text;  // as the exception said it
};
// Asks for the document that makes an asset; empty where none does.
using DocumentOf = std::function<std::string(const std::string& key)>;
std::vector<std::string> TellMistakes(const std::string& contentFolder, const std::vector<Mistake>& mistakes,
                                      const DocumentOf& documentOf);

}  // namespace cook
