// Keys are called what is printed on them, not as on American keyboards.
#include <array>
#include <cctype>

#include "cooker/Checks.h"
#include "engine/assets/Template.h"
#include "engine/ui/Label.h"
#include "foundation/LocalizedString.h"
#include "ui/KeyCaps.h"

namespace cook {
namespace {

// Where words have other letters, a Latin one on its own is a key, unless it is an end of "A–Z".
bool NamesKey(std::string_view text) {
    // Longer than one byte in part, so they are compared as texts and not as characters.
    static constexpr std::array<std::string_view, 4> dashes{"-", "–", "〜", "～"};
    // "{" counts as part of a word, so the W of "{W}" is not taken for a fixed letter. The cast is
    // needed because isalnum is undefined for negative values.
    const auto isInWord = [](char byte) { return byte == '{' || std::isalnum(static_cast<unsigned char>(byte)); };
    for (std::size_t i = 0; i < text.size(); ++i) {
        const auto before = text.substr(0, i), after = text.substr(i + 1);
        if (text[i] < 'A' || text[i] > 'Z') continue;
        // In "WASD" every letter has a neighbour, so none stands alone. In "Нажмите W" the W does,
        // and the text is told.
        if ((!before.empty() && isInWord(before.back())) || (!after.empty() && isInWord(after.front()))) continue;
        // In "A–Z" the A has a dash after it and the Z one before it, so both are passed over.
        if (std::ranges::none_of(dashes, [&](auto dash) { return before.ends_with(dash) || after.starts_with(dash); }))
            return true;
    }
    return false;
}

void CheckTexts(const TextGroup& group, const std::string& key, Findings& findings) {
    using enum Language;
    for (const auto& text : group.Texts())
        for (const auto language : {Japanese, Korean, Russian, ChineseSimplified})
            if (text->HasValue(language) && NamesKey(text->GetValue(language)->Value)) {
                findings.Add(key, "\"" + text->Name + "\" names a key by a fixed letter: write {W}, say");
                // One finding for a text is enough, however many languages have the letter.
                break;
            }
}

void CheckCaps(const Template& view, const std::string& key, Findings& findings) {
    view.Root().EachInHierarchy([&](const SceneObject& object) {
        const auto* cap = object.GetComponent<KeyCap>();
        // A KeyCap that names its key is fine whatever its label says. Of the others, a label "W"
        // is told, while "Esc" is longer than one and passes.
        const auto* label = cap && cap->Key().empty() ? object.GetInChildren<Label>(true) : nullptr;
        if (label && label->Text().size() == 1)
            findings.Add(key, "\"" + object.Path() + "\" has a fixed letter: name the key in its KeyCap");
    });
}

// Goes through what is held at this moment, so it relies on Kitchen::Check keeping all that it
// loaded until the checks are done.
const bool Known = AddCheck([](Findings& findings) {
    for (const auto& key : Assets::HeldKeys()) {
        if (!key.starts_with("ui/") && !key.starts_with("texts/")) continue;
        const HeldAsset<Asset> asset(key);
        if (const auto* group = dynamic_cast<const TextGroup*>(asset.Get())) CheckTexts(*group, key, findings);
        if (const auto* view = dynamic_cast<const Template*>(asset.Get())) CheckCaps(*view, key, findings);
    }
});

}  // namespace
}  // namespace cook
