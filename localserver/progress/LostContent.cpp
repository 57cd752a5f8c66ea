/*
 * Merges what the server writes now with what was stored before, so that content it couldn't take
 * in survives. Three versions of a part are compared as JSON: the stored text, what the server
 * understood of it, and the new text. Notice keeps the first two where they differ. AddTo then
 * walks all three together: Complete picks the case by type, and CompleteRecord and CompleteList
 * call it again for what lies within.
 */
#include "localserver/progress/LostContent.h"

#include <boost/json.hpp>
#include <optional>

#include "engine/data/Json.h"

namespace json = boost::json;

namespace {

void Complete(json::value& written, const json::value& understood, const json::value& stored);

// Entries are ids, or records that begin with theirs.
const json::string* IdOf(const json::value& entry) {
    // The first field counts as the id, so the order of a record's fields matters here.
    if (const auto* record = entry.if_object()) return record->empty() ? nullptr : record->begin()->value().if_string();
    return entry.if_string();
}

// Of those that have ids. None where two are alike.
std::optional<std::map<json::string, std::size_t>> PlacesIn(const json::array& list) {
    std::map<json::string, std::size_t> places;
    for (std::size_t i = 0; i < list.size(); ++i)
        if (const auto* id = IdOf(list[i]); id && !places.emplace(*id, i).second) return std::nullopt;
    return places;
}

void CompleteList(json::array& written, const json::array& understood, const json::array& stored) {
    const auto now = PlacesIn(written), known = PlacesIn(understood);
    // Entries are matched by id alone. If one of the three lists repeats an id, the written list
    // stays as it is.
    if (!now || !known || !PlacesIn(stored)) return;
    // Stored a, b, c, understood a, b, and written b, d: c was never understood, so it is
    // appended; a was understood but is gone now, so it stays away; b is completed within.
    for (const auto& entry : stored) {
        const auto* id = IdOf(entry);
        if (!id) continue;
        const auto place = now->find(*id), before = known->find(*id);
        if (place == now->end() && before == known->end())
            written.push_back(entry);
        else if (place != now->end() && before != known->end())
            Complete(written[place->second], understood[before->second], entry);
    }
}

void CompleteRecord(json::object& written, const json::object& understood, const json::object& stored) {
    constexpr std::string_view build = "build";
    for (const auto& [name, value] : stored) {
        auto* now = written.if_contains(name);
        const auto* known = understood.if_contains(name);
        // A field that was understood but isn't written any more has been dropped since, and
        // doesn't come back.
        if (!now && !known) written.emplace(name, value);
        // A build is the player's work as a whole: parts that were on the one before may not fit a new one.
        if (now && known && (name != build || *now == *known)) Complete(*now, *known, value);
    }
}

void Complete(json::value& written, const json::value& understood, const json::value& stored) {
    // Nothing changed since the reading, so the stored value returns whole, with all that wasn't
    // understood.
    if (written == understood)
        written = stored;
    else if (written.is_object() && understood.is_object() && stored.is_object())
        CompleteRecord(written.get_object(), understood.get_object(), stored.get_object());
    else if (written.is_array() && understood.is_array() && stored.is_array())
        CompleteList(written.get_array(), understood.get_array(), stored.get_array());
}

}  // namespace

void LostContent::Notice(const std::string& part, const std::string& stored, const std::string& understood) {
    if (stored != understood) _parts[part] = {stored, understood};
}

std::string LostContent::AddTo(const std::string& part, std::string written) const {
    const auto found = _parts.find(part);
    if (found == _parts.end()) return written;
    auto complete = ParseJson(written);
    Complete(complete, ParseJson(found->second.understood), ParseJson(found->second.stored));
    return WriteJsonValue(complete);
}
