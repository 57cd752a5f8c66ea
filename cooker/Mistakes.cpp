/*
 * Turns raw mistakes into sorted lines, one for each cause, with file, line and column where these
 * can be found. Telling::Add follows a mistake back to its origin and gathers it with others under
 * a common name. Lines then writes each cause from its first document and counts the rest.
 * Documents are read only at that point, to find the place.
 */
#include "cooker/Mistakes.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

#include "engine/services/Files.h"

namespace cook {
namespace {

// Where a text that is no JSON breaks off, or what the mistake quotes last, if the document has it only once.
std::size_t PositionIn(const std::string& document, const std::string& text) {
    constexpr std::string_view Position = " at position ";
    if (const auto number = text.rfind(Position); number != text.npos)
        return std::size_t(std::atoll(text.c_str() + number + Position.size()));
    // Otherwise the last quoted piece is looked for with its quotes. If the document has it twice,
    // or not at all, there is no position.
    const auto end = text.rfind('"');
    const auto start = end == text.npos || end == 0 ? text.npos : text.rfind('"', end - 1);
    if (start == text.npos) return text.npos;
    const auto quoted = text.substr(start, end - start + 1);
    const auto found = document.find(quoted);
    return found == document.rfind(quoted) ? found : text.npos;
}

// ":12:5"
std::string PlaceOf(const std::string& file, const std::string& text) {
    if (!std::filesystem::is_regular_file(file)) return {};
    const auto document = Files::Read(file);
    const auto position = PositionIn(document, text);
    // npos is larger than any size, so this covers "not found" as well as a number beyond the end.
    if (position > document.size()) return {};
    const auto before = std::string_view(document).substr(0, position);
    const auto lineStart = before.rfind('\n') + 1;  // 0 where there is none
    // Both count from 1, and columns count bytes. For a document that starts with "{", a line
    // break and two spaces, position 4 has one break before it and a line start of 2, which gives
    // ":2:3".
    return fmt::format(":{}:{}", 1 + std::ranges::count(before, '\n'), position - lineStart + 1);
}

struct Cause {
    std::set<std::string> documents;  // that have the mistake themselves
    std::string text;                 // of the first one
    int others = 0;                   // that need one of them
};

class Telling {
public:
    Telling(const std::string& contentFolder, const DocumentOf& documentOf)
        : _folder(contentFolder + "/"), _documentOf(documentOf) {}

    void Add(const Mistake& mistake) {
        const auto origin = OriginOf(mistake);
        auto& cause = _causes[NameOf(origin)];
        // The set is sorted, so the text is kept from the document that comes first by path, the
        // same one that Lines names.
        if (cause.documents.insert(origin.path).first == cause.documents.begin()) cause.text = origin.text;
        // The mistake was met in another document, which merely needs the one at fault.
        if (origin.path != mistake.path) ++cause.others;
    }

    std::vector<std::string> Lines() const {
        std::vector<std::string> lines;
        for (const auto& [name, cause] : _causes) {
            const auto file = _folder + *cause.documents.begin();
            auto& line = lines.emplace_back(file + PlaceOf(file, cause.text) + ": " + cause.text);
            if (cause.documents.size() > 1) line += fmt::format(" (and {} more like it)", cause.documents.size() - 1);
            if (cause.others == 1) line += " (another needs it)";
            if (cause.others > 1) line += fmt::format(" ({} others need it)", cause.others);
        }
        // The causes are ordered by their names, which may start with a reason and not with a
        // file.
        std::ranges::sort(lines);
        return lines;
    }

private:
    // The innermost asset or document that the text speaks of: all before it only led there. Where nothing makes that
    // asset, whoever names it is wrong.
    Mistake OriginOf(const Mistake& mistake) const {
        constexpr std::string_view Asset = "Asset \"", Document = ".json: ";
        auto origin = mistake;
        std::string missing;
        for (auto start = mistake.text.rfind(Asset); start != mistake.text.npos;
             start = start == 0 ? start - 1 : mistake.text.rfind(Asset, start - 1)) {
            const auto keyStart = start + Asset.size(), keyEnd = mistake.text.find('"', keyStart);
            const auto key = mistake.text.substr(keyStart, keyEnd - keyStart);
            const auto path = _documentOf(key);
            if (path.empty()) {
                missing = key;
                continue;
            }
            origin = {path, missing.empty() ? mistake.text.substr(start) : "there is no asset: \"" + missing + '"'};
            break;
        }
        // A document named inside the text is closer to the cause than the asset. Its path runs
        // from the last space before it, or from the start of the text, up to and including
        // ".json"; what follows the colon becomes the text.
        if (const auto end = origin.text.find(Document); end != origin.text.npos) {
            const auto start = origin.text.rfind(' ', end) + 1;
            const auto path = origin.text.substr(start, end + Document.size() - 2 - start);
            origin = {path.starts_with(_folder) ? path.substr(_folder.size()) : path,
                      origin.text.substr(end + Document.size())};
        }
        return origin;
    }

    // Documents that name the same wrong thing share a cause, such as a renamed colour.
    static std::string NameOf(const Mistake& origin) {
        // Two documents that lack the asset "b" both end in ': "b"' and so share one cause. Texts
        // that do not end in a quote stay apart by path.
        const auto reason = origin.text.rfind(": ");
        return origin.text.ends_with('"') && reason != origin.text.npos ? origin.text.substr(reason)
                                                                        : origin.path + origin.text;
    }

    std::string _folder;
    // Only a reference, so the function must outlive this object, as it does within TellMistakes.
    const DocumentOf& _documentOf;
    std::map<std::string, Cause> _causes;
};

}  // namespace

std::vector<std::string> TellMistakes(const std::string& contentFolder, const std::vector<Mistake>& mistakes,
                                      const DocumentOf& documentOf) {
    Telling telling(contentFolder, documentOf);
    for (const auto& mistake : mistakes) telling.Add(mistake);
    return telling.Lines();
}

}  // namespace cook
