/*
 * Turns a parsed JSON tree into values in memory, steered by the contracts that the style keeps
 * for the types. Read picks the branch for a contract, and records, lists, maps and owned objects
 * come back to Read for their parts. On the way down _path holds the place in the document for
 * error texts, while _charactersRead and _bytesMade weigh what was read against what was made.
 * Text has to be counted before Grow is called, or the limit is reckoned from too little input.
 */
#include <algorithm>
#include <boost/json/value.hpp>
#include <cmath>

#include "engine/data/Json.h"

namespace json = boost::json;

// An index of zero or more marks a list entry and a negative one a member or key, which is how
// PathText tells them apart.
JsonInput::Step::Step(JsonInput& input, std::string_view name, int index) : _input(input) {
    input._path.push_back({name, index});
}

// Joins the places from the outermost inwards. A member "units", its entry 3 and a member "name"
// give units, then units[3], then units[3].name, since a dot goes only before a name that follows
// something.
std::string JsonInput::PathText() const {
    std::string path;
    for (const auto& place : _path) {
        if (place.index >= 0) {
            path += '[' + std::to_string(place.index) + ']';
        } else {
            if (!path.empty()) path += '.';
            path += place.name;
        }
    }
    return path;
}

void JsonInput::Read(const TypeTable& type, void* value, const JsonValue& value_) {
    Read(_style.ContractOf(type), value, value_);
}

// Charges the bare size of one new value and fails once the total passes the free bytes plus the
// allowance for the text read. With largestGrowth at 10 and 500 characters read, up to 1,005,000
// bytes are let through. A largestGrowth of 0 turns the limit off.
void JsonInput::Grow(const TypeTable& type) {
    constexpr std::size_t FreeBytes = 1'000'000;
    _bytesMade += type.size;
    if (_style.largestGrowth != 0 && _bytesMade > FreeBytes + _charactersRead * _style.largestGrowth)
        Fail("the document makes far more than it holds");
}

static const char* KindOf(const JsonValue& value) {
    switch (value.kind()) {
        case json::kind::null:
            return "null";
        case json::kind::bool_:
            return "true or false";
        case json::kind::string:
            return "a text";
        case json::kind::array:
            return "a list";
        case json::kind::object:
            return "an object";
        // Signed, unsigned and floating numbers are three kinds in Boost.JSON, and all of them end
        // here.
        default:
            return "a number";
    }
}

void JsonInput::ReadMembers(const JsonStyle::Contract& contract, void* value, const json::object& object) {
    std::size_t next = 0;  // documents mostly keep our order
    for (const auto& entry : object) {
        const std::string_view name(entry.key().data(), entry.key().size());
        _charactersRead += name.size() + 4;
        const JsonStyle::Member* member = nullptr;
        // Fields stand before properties in members, so stopping at fieldCount keeps a property
        // from being chosen, which has no field to read into.
        if (next < contract.fieldCount && contract.members[next].name == name) {
            member = &contract.members[next];
        } else if (const auto found = contract.byMemberName.find(name); found != contract.byMemberName.end()) {
            member = found->second;
        } else if (_style.matchesAnyCase) {
            // Folds ASCII capitals only: 'A' is 65, and 65 | 32 is 97, 'a'. The range check keeps
            // '[' from turning into '{'.
            const auto same = [](char a, char b) {
                return (a | (a >= 'A' && a <= 'Z' ? 32 : 0)) == (b | (b >= 'A' && b <= 'Z' ? 32 : 0));
            };
            for (const auto& candidate : std::span(contract.members).first(contract.fieldCount)) {
                if (std::ranges::equal(candidate.name, name, same)) {
                    member = &candidate;
                    break;
                }
            }
        }
        if (!member) {
            // ReadOwned looks this member up by itself to choose the type, so here it is passed
            // over instead of being reported as unknown.
            if (name == contract.discriminator) continue;
            // A lambda, so that the text is put together only when it is thrown or traced.
            const auto message = [&] {
                return "a " + std::string(contract.type->name) + " has no field \"" + std::string(name) + "\"";
            };
            if (_style.refusesUnknownMembers) Fail(message());
            if (_style.traceLevel >= JsonTraceLevel::Verbose)
                _style.Trace(JsonTraceLevel::Verbose, PathText() + ": " + message(), nullptr);
            continue;
        }
        // With fields a, b and c and a document that starts at b, the lookup finds b, next becomes
        // 2, and c then matches without a lookup. An unknown member leaves next alone.
        next = static_cast<std::size_t>(member - contract.members.data()) + 1;
        // A null leaves the field as it stands, unless there is a converter to read it and
        // skipsNulls is off.
        if (entry.value().is_null() && (_style.skipsNulls || !member->contract->converter)) continue;
        const Step step(*this, member->name);
        Read(*member->contract, member->field->in(value), entry.value());
    }
    // Runs last, so it sees the members of the document already in place. A standard exception
    // from it is raised again through Fail, like other faults in the document.
    if (!contract.type->afterRead) return;
    try {
        contract.type->afterRead(value);
    } catch (const std::exception& error) {
        Fail(error.what());
    }
}

// An element type with a discriminator gets a new object of the type that the document names, even
// if the holder already has one. Without a discriminator the object already held is read into, and
// a new one is made only for an empty holder.
void JsonInput::ReadOwned(const JsonStyle::Contract& contract, void* value, const JsonValue& json) {
    const auto& holder = contract.type->holder;
    const auto* actual = contract.element;
    if (!actual->discriminator.empty()) {
        const auto* object = json.if_object();
        const auto* name = object ? object->if_contains(actual->discriminator) : nullptr;
        if (!name || !name->is_string())
            Fail("the member \"" + actual->discriminator + "\" that names the type is missing");
        const auto found = contract.family.find(std::string(name->get_string()));
        if (found == contract.family.end())
            Fail("there is no " + std::string(actual->type->name) + " of the type \"" +
                 std::string(name->get_string()) + "\"");
        Grow(*found->second);
        void* made = found->second->make();
        // Handed over before its members are read, so that a failure in ReadMembers does not leave
        // the object without an owner.
        holder.adopt(value, made);
        ReadMembers(_style.ContractOf(*found->second), made, *object);
        return;
    }
    void* target = holder.get(value);
    if (!target) Grow(*actual->type);
    // fill may be unset; the target then stays null and the read fails just below.
    if (!target) target = holder.fill ? holder.fill(value) : nullptr;
    if (!target) Fail("a " + std::string(actual->type->name) + " cannot be made without its type");
    Read(*actual, target, json);
}

void JsonInput::Expected(const char* wanted, const TypeTable& type, const JsonValue& json) const {
    const auto message = std::string("expected ") + wanted + ", found " + KindOf(json);
    // This leans on the order of TypeKind: kinds up to Text raise JsonValueError when the document
    // holds a single value of the wrong sort. A list or an object in that place fails the general
    // way, so reordering the kinds changes which error callers get.
    if (type.kind <= TypeKind::Text && !json.is_structured()) Fail<JsonValueError>(message);
    Fail(message);
}

double JsonInput::ReadNumber(const TypeTable& type, const JsonValue& json) const {
    if (json.is_double()) return json.get_double();
    if (json.is_int64()) return static_cast<double>(json.get_int64());
    if (json.is_uint64()) return static_cast<double>(json.get_uint64());
    // These are the texts that AppendNumber writes for numbers that are none. Another text, even
    // "1.5", is refused.
    if (json.is_string()) {
        const std::string_view text = json.get_string();
        if (text == "NaN") return std::nan("");
        if (text == "Infinity") return INFINITY;
        if (text == "-Infinity") return -INFINITY;
    }
    // Both ways through Expected end in Fail, which is why no return follows.
    Expected("a number", type, json);
}

void JsonInput::ReadInteger(const TypeTable& type, void* value, const JsonValue& json) const {
    const auto set = [&](std::int64_t number) {
        if (!type.integer.set(value, number)) Fail("the number is too large");
    };
    constexpr double exact = 9e15;  // doubles hold all whole numbers below
    // A double counts as whole if cutting off its fraction changes nothing: 3.0 is stored as 3,
    // while 3.5, NaN and infinity are refused. The unsigned kind goes only into an eight-byte
    // unsigned type, where the cast to signed keeps the bits.
    if (json.is_int64())
        set(json.get_int64());
    else if (json.is_uint64() && type.integer.isUnsigned && type.size == 8)
        type.integer.set(value, static_cast<std::int64_t>(json.get_uint64()));
    else if (json.is_double() && json.get_double() == std::trunc(json.get_double()) &&
             std::abs(json.get_double()) < exact)
        set(static_cast<std::int64_t>(json.get_double()));
    else
        Expected("a whole number", type, json);
}

void JsonInput::ReadEnumeration(const TypeTable& type, void* value, const JsonValue& json) const {
    // ReadInteger does not consult the names, so a number without a name is not refused for that.
    // WriteEnumeration can write such numbers.
    if (!json.is_string()) return ReadInteger(type, value, json);
    const std::string_view text = json.get_string();
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c | 32) : c; };
    // The exact spelling goes first, so names that differ only in case stay distinct. Only then
    // does the first name that matches without regard to ASCII case win.
    auto found = std::ranges::find(type.names, text, &std::pair<std::string_view, std::int64_t>::first);
    if (found == type.names.end())
        found = std::ranges::find_if(
            type.names, [&](const auto& name) { return std::ranges::equal(name.first, text, {}, lower, lower); });
    if (found == type.names.end()) Fail("there is no " + std::string(type.name) + " \"" + std::string(text) + "\"");
    type.integer.set(value, found->second);
}

void JsonInput::ReadList(const JsonStyle::Contract& contract, void* value, const json::array& json) {
    const auto& list = contract.type->list;
    int index = 0;
    if (list.isFixed) {
        if (json.size() != list.size(value))
            Fail("the list must have " + std::to_string(list.size(value)) + " entries");
        list.each(value, [&](const void* element) {
            const Step step(*this, {}, index);
            // The index moves on here, after the Step above has taken it, so errors name the entry
            // being read.
            Read(*contract.element, const_cast<void*>(element), json[static_cast<std::size_t>(index++)]);
        });
        return;
    }
    for (const auto& entry : json) {
        const Step step(*this, {}, index++);
        _charactersRead += 2;
        // With largestGrowth at 10 and elements of 200 bytes, a null entry earns 20 bytes and
        // costs 200. The free million is then used up by 180 an entry, and entry 5,556 fails if
        // nothing else was counted.
        Grow(*contract.element->type);
        list.add(value, [&](void* element) {
            // A null leaves the element as list.add provides it, unless a converter is there to
            // read it.
            if (!entry.is_null() || contract.element->converter) Read(*contract.element, element, entry);
        });
    }
}

void JsonInput::ReadMap(const JsonStyle::Contract& contract, void* value, const json::object& json) {
    for (const auto& entry : json) {
        const std::string_view name(entry.key().data(), entry.key().size());
        const Step step(*this, name);
        _charactersRead += name.size() + 4;
        Grow(*contract.element->type);
        contract.type->map.add(
            value,
            [&](void* key) {
                // Member names are texts in JSON, so an integer key has to be parsed first: "12"
                // becomes the number 12, which ReadInteger accepts. Other keys are read from the
                // text itself.
                JsonValue text(name);
                if (contract.key->type->kind == TypeKind::Integer) text = ParseJson(name);
                Read(*contract.key, key, text);
            },
            [&](void* target) {
                // A null leaves the value as map.add provides it. Unlike in ReadList, a converter
                // is not asked.
                if (!entry.value().is_null()) Read(*contract.element, target, entry.value());
            });
    }
}

void JsonInput::Read(const JsonStyle::Contract& contract, void* value, const JsonValue& json) {
    // A converter replaces the whole switch, and its contract carries no element or members to
    // fall back on.
    if (contract.converter) {
        contract.converter->read(value, json, *this);
        return;
    }
    const auto& type = *contract.type;
    // Expected does not return, so the get calls after a need find the kind that they ask for.
    const auto need = [&](bool isThat, const char* wanted) {
        if (!isThat) Expected(wanted, type, json);
    };
    switch (type.kind) {
        case TypeKind::Bool:
            need(json.is_bool(), "true or false");
            *static_cast<bool*>(value) = json.get_bool();
            break;
        case TypeKind::Integer:
            ReadInteger(type, value, json);
            break;
        case TypeKind::Float:
            *static_cast<float*>(value) = static_cast<float>(ReadNumber(type, json));
            break;
        case TypeKind::Double:
            *static_cast<double*>(value) = ReadNumber(type, json);
            break;
        case TypeKind::Text:
            need(json.is_string(), "a text");
            // Long texts raise the allowance that later calls of Grow are measured against.
            _charactersRead += json.get_string().size();
            static_cast<std::string*>(value)->assign(json.get_string());
            break;
        case TypeKind::Enumeration:
            ReadEnumeration(type, value, json);
            break;
        case TypeKind::Record:
            need(json.is_object(), "an object");
            ReadMembers(contract, value, json.get_object());
            break;
        case TypeKind::List:
            need(json.is_array(), "a list");
            ReadList(contract, value, json.get_array());
            break;
        case TypeKind::Map:
            need(json.is_object(), "an object");
            ReadMap(contract, value, json.get_object());
            break;
        case TypeKind::Optional:
            // A null empties the holder. Otherwise a value already there is read into, so record
            // members that the document omits keep what they had.
            if (json.is_null())
                type.holder.clear(value);
            else
                Read(*contract.element, type.holder.get(value) ? type.holder.get(value) : type.holder.fill(value),
                     json);
            break;
        case TypeKind::Owned:
            if (json.is_null())
                type.holder.clear(value);
            else
                ReadOwned(contract, value, json);
            break;
        case TypeKind::Reference:
        case TypeKind::Plain:
            Fail("a " + std::string(type.name) + " cannot be read from JSON here");
    }
}
