/*
 * Reads groups of translated texts, lets content refer to them by name and prepares them for
 * showing. A group is loaded as an asset of the kind "texts", and each of its texts is checked for
 * completeness and equal places on the way. Content fields store only a name such as
 * "Garage.Repair"; reading one loads the group and looks the text up in it. TextOf comes last and
 * puts the names of keys into the finished text.
 */
#include "foundation/LocalizedString.h"

#include <set>

#include "engine/assets/Assets.h"
#include "engine/assets/Content.h"
#include "engine/input/KeyNames.h"

// Looks only at the start of the text: "{E} opens" fits, "{0}" and "{e}" do not.
static bool IsKey(std::string_view text) {
    return text.size() > 2 && text[0] == '{' && text[1] >= 'A' && text[1] <= 'Z' && text[2] == '}';
}

std::string TextOf(const LocalizedString* text) {
    if (!text) return "{MISSING STRING}";
    std::string shown = text->ToString();
    // In "Press {E}" the brace is at 6, the letter at 7, and three characters give way to the
    // key's name. A brace that begins no key is stepped over.
    for (auto at = shown.find('{'); at != shown.npos; at = shown.find('{', at + 1))
        if (IsKey(std::string_view(shown).substr(at))) shown.replace(at, 3, KeyNames::Of(shown[at + 1]));
    return shown;
}

LocalizedString* TextGroup::Find(std::string_view name) const {
    const auto found = std::ranges::find_if(_texts, [&](const auto& text) {
        // Compares what follows the last point, "Repair" of "Garage.Repair". Without a point rfind
        // gives npos, and npos + 1 is 0, so the whole name is compared.
        return std::string_view(text->Name).substr(text->Name.rfind('.') + 1) == name;
    });
    return found == _texts.end() ? nullptr : found->get();
}

namespace {

// The places that a text leaves for values, by their numbers, and for the names of keys.
std::set<char> PlacesIn(std::string_view text) {
    // A set, so translations may reorder or repeat places: "{0} of {1}" and "{1}: {0}, {0}" both
    // give 0 and 1.
    std::set<char> places;
    for (std::size_t i = 0; i + 1 < text.size(); ++i)
        if ((text[i] == '{' && text[i + 1] >= '0' && text[i + 1] <= '9') || IsKey(text.substr(i)))
            places.insert(text[i + 1]);
    return places;
}

std::string TextIn(const JsonValue& json, std::string_view part) {
    if (!json.is_string()) throw std::runtime_error("\"" + std::string(part) + "\" is no text");
    return std::string(json.get_string());
}

void ReadText(LocalizedString& text, const JsonValue& json) {
    // Values is indexed by language below, so the entries must exist first, with English in front.
    text.EnsureValueForAllLanguages();
    if (json.is_string()) {
        // A bare string is the English text alone; the check for missing languages is skipped.
        text.Values.front().Value = TextIn(json, "en");
        return;
    }
    const auto* object = json.if_object();
    if (!object) throw std::runtime_error("expected a text for each language");
    for (const auto& part : *object) {
        const std::string_view code(part.key());
        const auto language = std::ranges::find(LanguageCodes, code);
        // These two names stand beside the languages and must be tested before an unknown code is
        // refused.
        if (code == "notes")
            text.Notes = TextIn(part.value(), code);
        else if (code == "limits")
            text.Limits = TextIn(part.value(), code);
        else if (language == LanguageCodes.end())
            throw std::runtime_error("there is no language \"" + std::string(code) + "\"");
        else
            text.Values[std::size_t(language - LanguageCodes.begin())].Value = TextIn(part.value(), code);
    }
    const auto& english = text.Values.front();
    std::string missing;
    // Missing languages are gathered so that one message names them all, while differing places
    // throw at once. English "{0} cars" with German "Autos" fails, as the value would have nowhere
    // to go. Without an English text there is nothing to compare with.
    for (const auto& pair : text.Values) {
        const std::string code(LanguageCodes[std::size_t(pair.Language)]);
        if (!pair.HasValue())
            missing += (missing.empty() ? "" : ", ") + code;
        else if (english.HasValue() && PlacesIn(pair.Value) != PlacesIn(english.Value))
            throw std::runtime_error("\"" + code + "\" has other places for values than English");
    }
    if (!missing.empty()) throw std::runtime_error("lacks " + missing);
}

// Initialising this constant does the registering.
const bool registered = [] {
    Assets::RegisterKind(
        "texts", [](const std::string& key, std::string bytes) -> Asset* { return TextGroup::Read(key, bytes); });
    ContentStyle::Add(TableOf<Ref<LocalizedString>>(),
                      {[](const void* value, JsonOutput& output) {
                           const auto* text = static_cast<const Ref<LocalizedString>*>(value)->Get();
                           text ? output.Text(text->Name) : output.Null();
                       },
                       [](void* value, const JsonValue& json, JsonInput& input) {
                           auto& text = *static_cast<Ref<LocalizedString>*>(value);
                           // Cleared first, so that null or content without assets leaves an empty
                           // reference, not the old one.
                           text = {};
                           auto& content = static_cast<ContentInput&>(input);
                           if (json.is_null() || content.leavesOutAssets) return;
                           // Anything but a string becomes an empty name, which has no point and
                           // fails below with the same message.
                           const std::string name = json.is_string() ? std::string(json.get_string()) : "";
                           const auto point = name.rfind('.');
                           if (point == name.npos) input.Fail("expected the name of a text like \"Garage.Repair\"");
                           try {
                               // The last point divides the name: "Garage.Repair" loads
                               // "texts/Garage" and looks for "Repair" there.
                               auto& group = Assets::LoadNow<TextGroup>("texts/" + name.substr(0, point));
                               // The group owns its texts, so it is the group that is noted as
                               // held, even before the text is found.
                               content.heldAssets.push_back(&group);
                               text = group.Find(name.substr(point + 1));
                           } catch (const AssetError& error) {
                               input.Fail(error.what());
                           }
                           if (!text) input.Fail("there is no text \"" + name + "\"");
                       }});
    ContentStyle::Add(
        TableOf<OptionalLocalizedString>(),
        {[](const void* value, JsonOutput& output) {
             const auto& text = *static_cast<const OptionalLocalizedString*>(value);
             if (text.IsLocalized()) {
                 output.Write(Ref(text.LocalizedValue()));
             } else {
                 output.BeginObject();
                 output.Name("text");
                 output.Text(text.NonLocalizedValue());
                 output.EndObject();
             }
         },
         [](void* value, const JsonValue& json, JsonInput& input) {
             auto& text = *static_cast<OptionalLocalizedString*>(value);
             const auto* object = json.if_object();
             // Only an object with "text" as its sole member is a literal, such as {"text":
             // "Bob"}. The rest, null included, is read as a reference to a localized text.
             if (object && object->size() == 1 && object->contains("text") && object->at("text").is_string()) {
                 text = std::string(object->at("text").get_string());
                 return;
             }
             Ref<LocalizedString> localized;
             input.Read(localized, json);
             text = localized;
         }});
    return true;
}();

}  // namespace

TextGroup* TextGroup::Read(const std::string& key, std::string_view json) {
    auto group = MakeOwned<TextGroup>();
    // "texts/Garage" gives "Garage", the part that names in content begin with.
    const std::string groupName = key.substr(key.find('/') + 1);
    const auto document = [&] {
        try {
            // Syntax errors are thrown on as AssetError, which carries the key and is what the
            // reader of references catches.
            return ParseJson(json, true);
        } catch (const JsonSyntaxError& error) {
            throw AssetError(key, error.what());
        }
    }();
    if (!document.is_object()) throw AssetError(key, "expected texts by name");
    std::string mistake;
    int others = 0;
    for (const auto& entry : document.get_object()) {
        const std::string name(entry.key());
        auto& text = group->_texts.emplace_back(MakeOwned<LocalizedString>());
        text->Name = groupName + "." + name;
        try {
            ReadText(*text, entry.value());
        } catch (const std::runtime_error& error) {
            // One bad text does not stop the reading: the first mistake is kept in full and the
            // others are counted. Three bad texts give the first message and "(2 more texts have
            // mistakes)".
            if (mistake.empty())
                mistake = name + ": " + error.what();
            else
                ++others;
        }
    }
    if (others > 0) mistake += fmt::format(" ({} more texts have mistakes)", others);
    // A single mistake refuses the whole group, which is still owned here and goes with the
    // exception.
    if (!mistake.empty()) throw AssetError(key, mistake);
    return group.release();
}
