/*
 * Turns described types into JSON and back. JsonStyle::ContractOf works out once for each type how
 * it looks in JSON, and both directions walk these contracts recursively; where a contract has a
 * converter, that takes over. JsonOutput appends to one text and tracks commas and names in
 * _hasEntries and _afterName, while JsonInput fills existing objects from a parsed value and keeps
 * the path for its error messages. ParseJson supplies that value, and the writer itself uses it to
 * unescape map keys.
 */
#include "engine/data/Json.h"

#include <algorithm>
#include <boost/json/parse.hpp>
#include <boost/json/serialize.hpp>
#include <boost/json/stream_parser.hpp>
#include <charconv>
#include <cmath>
#include <mutex>
#include <typeindex>

namespace json = boost::json;

JsonSyntaxError::JsonSyntaxError(const std::string& message, std::size_t position)
    : std::runtime_error(message + " at position " + std::to_string(position)), position(position) {}

// The base class is built first, so the message has used `path` before it is moved into the
// member.
JsonShapeError::JsonShapeError(std::string path, const std::string& message)
    : std::runtime_error(path.empty() ? message : path + ": " + message), path(std::move(path)) {}

// Known types need only the shared lock. Contracts sit behind unique_ptr, so a returned reference
// stays good while the map grows. The style's virtual methods run under the exclusive lock and
// must not lead back here: the mutex is not recursive.
const JsonStyle::Contract& JsonStyle::ContractOf(const TypeTable& type) const {
    {
        // The block lets go of the shared lock before the exclusive one is taken; holding both
        // would block this thread on itself.
        const std::shared_lock lock(_mutex);
        if (const auto found = _contracts.find(&type); found != _contracts.end()) return *found->second;
    }
    // Types refer to themselves, so an unfinished contract must be findable: one thread builds at a time.
    const std::unique_lock lock(_mutex);
    const std::function<const Contract&(const TypeTable&)> build = [&](const TypeTable& table) -> const Contract& {
        // Filled before the recursion below, so a type that contains itself gets the address of
        // its own unfinished contract instead of recursing forever. The lookup also catches a
        // contract that another thread built between the two locks. References into an
        // unordered_map survive the insertions made by nested calls.
        auto& place = _contracts[&table];
        if (place) return *place;
        place = std::make_unique<Contract>();
        auto& contract = *place;
        contract.type = &table;
        contract.converter = ConverterOf(table);
        // With a converter, the members, element and key stay unset, so code that follows them
        // must check the converter first.
        if (contract.converter) return contract;
        switch (table.kind) {
            case TypeKind::Enumeration:
                contract.byName = !table.names.empty() && IsWrittenByName(table);
                break;
            case TypeKind::List:
                contract.element = &build(table.list.element());
                break;
            case TypeKind::Map:
                contract.key = &build(table.map.key());
                contract.element = &build(table.map.value());
                break;
            case TypeKind::Owned:
            case TypeKind::Optional:
                contract.element = &build(table.holder.target());
                contract.discriminator = DiscriminatorOf(table.holder.target());
                break;
            case TypeKind::Record:
                for (const auto& field : table.fields) {
                    if (IsIgnored(table, field)) continue;
                    Member member{&field, MemberName(table, field), {}, &build(field.type())};
                    // Escaping a name once here spares WriteMembers the work for each object. Text
                    // asks for no contract, so it does not touch the lock held here.
                    JsonOutput quoted(*this);
                    quoted.Text(member.name);
                    member.quoted = quoted.Finish();
                    contract.members.push_back(std::move(member));
                }
                // Only now, with the vector complete: the map keeps pointers to the members and
                // views of their names, and both could dangle if the vector grew. Of two members
                // with the same name, the first is found.
                for (const auto& member : contract.members) contract.byMemberName.emplace(member.name, &member);
                break;
            default:
                break;
        }
        return contract;
    };
    return build(type);
}

// ------------------------------------------------------------------------------------------------------------ writing

JsonOutput::JsonOutput(const JsonStyle& style, JsonWriteOptions options)
    : _style(style), _options(std::move(options)) {}

// With a sink, the rest of the text goes there and the returned string is empty.
std::string JsonOutput::Finish() {
    Flush(true);
    return std::move(_text);
}

// Without a sink the text just grows. With one, pieces leave when an object or array closes and at
// least 64 KiB have gathered, so a long list of plain numbers stays in memory until its end.
void JsonOutput::Flush(bool all) {
    if (!_options.sink || (!all && _text.size() < 65536)) return;
    _options.sink(_text);
    _text.clear();
}

// Two spaces for each open level. The End methods pop their level before calling this, which puts
// the closing bracket in line with the start of its entry.
void JsonOutput::NewLine() {
    if (!_options.indented) return;
    _text += '\n';
    _text.append(_hasEntries.size() * 2, ' ');
}

// Comes before each value and each name. For {"a":1,"b":2} the name "a" sets the entry flag, the
// value 1 only clears _afterName, and the name "b" finds the flag set and writes the comma. A
// value at the top has no level and gets nothing.
void JsonOutput::BeforeValue() {
    if (_afterName) {
        _afterName = false;
        return;
    }
    if (_hasEntries.empty()) return;
    if (_hasEntries.back()) _text += ',';
    _hasEntries.back() = true;
    NewLine();
}

void JsonOutput::Null() { BeforeValue(), _text += "null"; }
void JsonOutput::Bool(bool value) { BeforeValue(), _text += value ? "true" : "false"; }

void JsonOutput::Integer(std::int64_t value) {
    BeforeValue();
    // The longest results, -9223372036854775808 and 18446744073709551615, have 20 characters.
    // to_chars writes no terminating zero, so the returned end sets the length.
    char digits[24];
    _text.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
}

void JsonOutput::Unsigned(std::uint64_t value) {
    BeforeValue();
    char digits[24];
    _text.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
}

template<class T>
static void AppendNumber(std::string& text, T value) {
    if (!std::isfinite(value)) {
        // What the game's peers write and read for numbers that are none.
        text += std::isnan(value) ? "\"NaN\"" : value > 0 ? "\"Infinity\"" : "\"-Infinity\"";
        return;
    }
    char digits[40];
    const auto end = std::to_chars(digits, std::end(digits), value).ptr;
    text.append(digits, end);
    // Keeps a whole number recognizable as floating point: 5 becomes 5.0, while 0.5 and 1e+20 stay
    // as they are.
    if (std::none_of(digits, end, [](char c) { return c == '.' || c == 'e'; })) text += ".0";
}

void JsonOutput::Float(float value) { BeforeValue(), AppendNumber(_text, value); }
void JsonOutput::Double(double value) { BeforeValue(), AppendNumber(_text, value); }

// Bytes from 0x80 on pass through unchanged, so UTF-8 text stays as it is and is not checked.
void JsonOutput::Text(std::string_view text) {
    BeforeValue();
    _text += '"';
    for (const char c : text) {
        switch (c) {
            case '"':
                _text += "\\\"";
                break;
            case '\\':
                _text += "\\\\";
                break;
            case '\n':
                _text += "\\n";
                break;
            case '\r':
                _text += "\\r";
                break;
            case '\t':
                _text += "\\t";
                break;
            case '\b':
                _text += "\\b";
                break;
            case '\f':
                _text += "\\f";
                break;
            default:
                if (static_cast<unsigned char>(c) < 0x20) {
                    constexpr char hex[] = "0123456789abcdef";
                    _text += "\\u00";
                    _text += hex[c >> 4 & 15];
                    _text += hex[c & 15];
                } else {
                    _text += c;
                }
        }
    }
    _text += '"';
}

void JsonOutput::BeginObject() { BeforeValue(), _text += '{', _hasEntries.push_back(false); }
void JsonOutput::BeginArray() { BeforeValue(), _text += '[', _hasEntries.push_back(false); }

// Text writes the comma through BeforeValue, so _afterName may be set only after it; set earlier,
// it would swallow that comma instead of the one before the value.
void JsonOutput::Name(std::string_view name) {
    Text(name);
    _text += _options.indented ? ": " : ":";
    _afterName = true;
}

void JsonOutput::EndObject() {
    // Read before the level is popped; an empty object stays {} without a line break, even when
    // indented.
    const bool hadEntries = _hasEntries.back();
    _hasEntries.pop_back();
    if (hadEntries) NewLine();
    _text += '}';
    Flush(false);
}

void JsonOutput::EndArray() {
    const bool hadEntries = _hasEntries.back();
    _hasEntries.pop_back();
    if (hadEntries) NewLine();
    _text += ']';
    Flush(false);
}

void JsonOutput::Write(const TypeTable& type, const void* value) { Write(_style.ContractOf(type), value); }

// Asked only for members of a record, so list elements and map entries are written even when null
// or zero. Empty texts and lists are kept as well, also with leavesOutDefaults.
bool JsonOutput::IsLeftOut(const JsonStyle::Contract& contract, const void* value) const {
    const auto& type = *contract.type;
    if (!_style.writesNulls) {
        if ((type.kind == TypeKind::Optional || type.kind == TypeKind::Owned) && !type.holder.get(value)) return true;
        if (type.kind == TypeKind::Reference && !type.reference.get(value)) return true;
    }
    if (!_options.leavesOutDefaults) return false;
    switch (type.kind) {
        case TypeKind::Bool:
            return !*static_cast<const bool*>(value);
        case TypeKind::Integer:
        case TypeKind::Enumeration:
            return type.integer.get(value) == 0;
        case TypeKind::Float:
            return *static_cast<const float*>(value) == 0;
        case TypeKind::Double:
            return *static_cast<const double*>(value) == 0;
        case TypeKind::Record:
            // Compares raw bytes, which makes sense only for plain memory. It is stricter than the
            // numbers above: a lone -0.0 member equals 0 and is left out, but its sign bit keeps a
            // record that contains it.
            return type.isPlainMemory && std::ranges::all_of(std::span(static_cast<const char*>(value), type.size),
                                                             [](char byte) { return byte == 0; });
        default:
            return false;
    }
}

// Does the work of Name with the text prepared in the contract. BeforeValue runs only once a
// member is sure to be written, so members left out leave no stray comma.
void JsonOutput::WriteMembers(const JsonStyle::Contract& contract, const void* value) {
    for (const auto& member : contract.members) {
        const void* part = member.field->in(const_cast<void*>(value));
        if (IsLeftOut(*member.contract, part)) continue;
        BeforeValue();
        _text += member.quoted;
        _text += _options.indented ? ": " : ":";
        _afterName = true;
        Write(*member.contract, part);
    }
}

void JsonOutput::Write(const JsonStyle::Contract& contract, const void* value) {
    if (contract.converter) {
        contract.converter->write(value, *this);
        return;
    }
    const auto& type = *contract.type;
    switch (type.kind) {
        case TypeKind::Bool:
            Bool(*static_cast<const bool*>(value));
            break;
        case TypeKind::Integer:
            // The accessor hands out a signed number; the cast turns it back, so that -1 is
            // written as 18446744073709551615.
            if (type.integer.isUnsigned)
                Unsigned(static_cast<std::uint64_t>(type.integer.get(value)));
            else
                Integer(type.integer.get(value));
            break;
        case TypeKind::Float:
            Float(*static_cast<const float*>(value));
            break;
        case TypeKind::Double:
            Double(*static_cast<const double*>(value));
            break;
        case TypeKind::Text:
            Text(*static_cast<const std::string*>(value));
            break;
        case TypeKind::Enumeration: {
            // A number without a name, such as a combination of flags, is written as a number,
            // which the reader accepts too. Where several names share a number, the first is
            // written.
            const auto number = type.integer.get(value);
            const auto name = contract.byName ? std::ranges::find(type.names, number,
                                                                  &std::pair<std::string_view, std::int64_t>::second)
                                              : type.names.end();
            if (name != type.names.end())
                Text(name->first);
            else
                Integer(number);
            break;
        }
        case TypeKind::Record:
            BeginObject();
            WriteMembers(contract, value);
            EndObject();
            break;
        case TypeKind::List:
            BeginArray();
            type.list.each(value, [&](const void* element) { Write(*contract.element, element); });
            EndArray();
            break;
        case TypeKind::Map:
            BeginObject();
            type.map.each(value, [&](const void* key, const void* entry) {
                // JSON names are texts, so the key is first written on its own: 5 gives 5, while a
                // text or a named enumeration comes out quoted and escaped. The latter is parsed
                // back to the bare text, because Name escapes again and would otherwise double
                // each backslash. KeyText sees the bare text.
                JsonOutput text(_style);
                text.Write(*contract.key, key);
                std::string name = text.Finish();
                if (name.starts_with('"')) name = std::string(ParseJson(name).as_string());
                Name(_style.KeyText(std::move(name)));
                Write(*contract.element, entry);
            });
            EndObject();
            break;
        case TypeKind::Optional:
        case TypeKind::Owned: {
            const void* target = type.holder.get(value);
            if (!target) {
                Null();
                break;
            }
            if (type.kind == TypeKind::Optional) {
                Write(*contract.element, target);
                break;
            }
            // Without this check a cycle would recurse until the stack ran out. Only the chain of
            // enclosing objects counts: the same target may appear twice side by side.
            if (std::ranges::find(_open, target) != _open.end())
                throw std::logic_error("A " + std::string(type.name) + " refers back to itself");
            _open.push_back(target);
            // Starts from the declared type and moves to the target's real one if the registry
            // knows it; otherwise only the members of the declared type are written.
            const auto* actual = contract.element;
            if (const auto dynamic = actual->type->dynamicType) {
                if (const auto* derived = TypeRegistry::Find(*dynamic(target))) actual = &_style.ContractOf(*derived);
            }
            if (actual->converter) {
                actual->converter->write(target, *this);
            } else {
                BeginObject();
                // Comes first in the object, ahead of the members; ReadOwned finds it at any
                // place. A type with a converter gets no discriminator, as the converter writes
                // the whole value.
                if (!contract.discriminator.empty()) {
                    Name(contract.discriminator);
                    Text(_style.DiscriminatorValue(*contract.element->type, *actual->type));
                }
                WriteMembers(*actual, target);
                EndObject();
            }
            _open.pop_back();
            break;
        }
        case TypeKind::Reference:
            throw std::logic_error("A " + std::string(type.name) + " has no JSON form here");
        case TypeKind::Plain:
            throw std::logic_error("A " + std::string(type.name) + " has no description");
    }
}

// ------------------------------------------------------------------------------------------------------------ reading

JsonInput::Step::Step(JsonInput& input, std::string_view name, int index) : _input(input) {
    // Only a view of the name is kept, so the text behind it must outlive the step. Steps end in
    // reverse order, as each destructor removes the last place.
    input._path.push_back({name, index});
}

// An index is attached without a dot and a name with one, except at the start: the places 3 and
// "size" give [3].size. At the root the path is empty and the message stands alone.
void JsonInput::Fail(const std::string& message) const {
    std::string path;
    for (const auto& place : _path) {
        if (place.index >= 0) {
            path += '[' + std::to_string(place.index) + ']';
        } else {
            if (!path.empty()) path += '.';
            path += place.name;
        }
    }
    throw JsonShapeError(std::move(path), message);
}

void JsonInput::Read(const TypeTable& type, void* value, const JsonValue& value_) {
    Read(_style.ContractOf(type), value, value_);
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
        default:
            return "a number";
    }
}

void JsonInput::ReadMembers(const JsonStyle::Contract& contract, void* value, const json::object& object,
                            std::string_view skipped) {
    // While the document follows the contract, one comparison finds each member. After a gap the
    // map takes over once and sets the guess right: with members a, b, c, d and a document a, c,
    // d, c comes from the map, `next` becomes 3 and d matches at once.
    std::size_t next = 0;  // documents mostly keep our order
    for (const auto& entry : object) {
        const std::string_view name(entry.key().data(), entry.key().size());
        const JsonStyle::Member* member = nullptr;
        if (next < contract.members.size() && contract.members[next].name == name) {
            member = &contract.members[next];
        } else if (const auto found = contract.byMemberName.find(name); found != contract.byMemberName.end()) {
            member = found->second;
        } else if (_style.matchesAnyCase) {
            // Sets bit 32 for the letters A to Z only, so other characters, non-ASCII ones
            // included, must match exactly.
            const auto same = [](char a, char b) {
                return (a | (a >= 'A' && a <= 'Z' ? 32 : 0)) == (b | (b >= 'A' && b <= 'Z' ? 32 : 0));
            };
            for (const auto& candidate : contract.members) {
                if (std::ranges::equal(candidate.name, name, same)) {
                    member = &candidate;
                    break;
                }
            }
        }
        // Unknown members are passed over unless the style refuses them. `skipped` is the
        // discriminator, which ReadOwned has already dealt with and which need not be a field.
        if (!member) {
            if (_style.refusesUnknownMembers && name != skipped)
                Fail("a " + std::string(contract.type->name) + " has no field \"" + std::string(name) + "\"");
            continue;
        }
        next = static_cast<std::size_t>(member - contract.members.data()) + 1;
        // Null leaves the member as it was, even an optional that holds something. A converter
        // gets to see the null, since it may mean something there.
        if (entry.value().is_null() && !member->contract->converter) continue;
        const Step step(*this, member->name);
        Read(*member->contract, member->field->in(value), entry.value());
    }
}

void JsonInput::ReadOwned(const JsonStyle::Contract& contract, void* value, const JsonValue& json) {
    const auto& holder = contract.type->holder;
    const auto* actual = contract.element;
    // With a discriminator a new object is made each time, even if the holder has one already,
    // because the document decides the type.
    if (!contract.discriminator.empty()) {
        const auto* object = json.if_object();
        const auto* name = object ? object->if_contains(contract.discriminator) : nullptr;
        if (!name || !name->is_string())
            Fail("the member \"" + contract.discriminator + "\" that names the type is missing");
        const std::string_view wanted = name->as_string();
        const TypeTable* type = nullptr;
        // Only types that can be made count. The search does not stop at a match, so the last of
        // several with the same value wins.
        for (const auto* candidate : TypeRegistry::All()) {
            if (candidate->make && _style.DiscriminatorValue(*actual->type, *candidate) == wanted) type = candidate;
        }
        if (!type)
            Fail("there is no " + std::string(actual->type->name) + " of the type \"" + std::string(wanted) + "\"");
        void* made = type->make();
        // Handed over before the members are read, so the holder already has the object if reading
        // fails halfway.
        holder.adopt(value, made);
        ReadMembers(_style.ContractOf(*type), made, *object, contract.discriminator);
        return;
    }
    // Without a discriminator an existing object is filled in place, and `fill` is used only if
    // there is none. A holder need not offer `fill`, hence the check.
    void* target = holder.get(value);
    if (!target) target = holder.fill ? holder.fill(value) : nullptr;
    if (!target) Fail("a " + std::string(actual->type->name) + " cannot be made without its type");
    Read(*actual, target, json);
}

void JsonInput::Read(const JsonStyle::Contract& contract, void* value, const JsonValue& json) {
    if (contract.converter) {
        contract.converter->read(value, json, *this);
        return;
    }
    const auto& type = *contract.type;
    const auto wrong = [&](const char* wanted) { Fail(std::string("expected ") + wanted + ", found " + KindOf(json)); };
    const auto number = [&]() -> double {
        if (json.is_double()) return json.get_double();
        if (json.is_int64()) return static_cast<double>(json.get_int64());
        if (json.is_uint64()) return static_cast<double>(json.get_uint64());
        // These three texts are what AppendNumber writes for numbers that are not finite; other
        // texts are refused.
        if (json.is_string()) {
            const std::string_view text = json.get_string();
            if (text == "NaN") return std::nan("");
            if (text == "Infinity") return INFINITY;
            if (text == "-Infinity") return -INFINITY;
        }
        wrong("a number");
        return 0;
    };
    const auto integer = [&] {
        if (json.is_int64()) {
            if (!type.integer.set(value, json.get_int64())) Fail("the number is too large");
        } else if (json.is_uint64() && type.integer.isUnsigned && type.size == 8) {
            // Boost parses a whole number as uint64 only if it is above 9223372036854775807, so
            // nothing but an unsigned field of 8 bytes can hold it. The cast keeps the bits, and
            // writing casts them back.
            type.integer.set(value, static_cast<std::int64_t>(json.get_uint64()));
        } else if (json.is_double() && json.get_double() == std::trunc(json.get_double()) &&
                   std::abs(json.get_double()) < 9e15) {
            // 5.0 is taken as 5, while 2.5 is refused. Below 9e15, which is under 2^53, doubles
            // hold whole numbers exactly and the cast cannot overflow.
            if (!type.integer.set(value, static_cast<std::int64_t>(json.get_double()))) Fail("the number is too large");
        } else {
            wrong("a whole number");
        }
    };
    switch (type.kind) {
        case TypeKind::Bool:
            if (!json.is_bool()) wrong("true or false");
            *static_cast<bool*>(value) = json.get_bool();
            break;
        case TypeKind::Integer:
            integer();
            break;
        case TypeKind::Float:
            *static_cast<float*>(value) = static_cast<float>(number());
            break;
        case TypeKind::Double:
            *static_cast<double*>(value) = number();
            break;
        case TypeKind::Text: {
            if (!json.is_string()) wrong("a text");
            const auto& text = json.get_string();
            static_cast<std::string*>(value)->assign(text.data(), text.size());
            break;
        }
        case TypeKind::Enumeration: {
            if (!json.is_string()) {
                integer();
                break;
            }
            const std::string_view text = json.get_string();
            const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c | 32) : c; };
            const std::pair<std::string_view, std::int64_t>* found = nullptr;
            for (const auto& name : type.names)
                if (name.first == text) found = &name;
            // Only counts if no exact match was found. With the names Red and RED, the text RED
            // takes the second, while red takes the first that fits regardless of case.
            for (const auto& name : type.names)
                if (!found && std::ranges::equal(name.first, text, {}, lower, lower)) found = &name;
            if (!found) Fail("there is no " + std::string(type.name) + " \"" + std::string(text) + "\"");
            type.integer.set(value, found->second);
            break;
        }
        case TypeKind::Record:
            if (!json.is_object()) wrong("an object");
            ReadMembers(contract, value, json.get_object());
            break;
        case TypeKind::List: {
            if (!json.is_array()) wrong("a list");
            const auto& elements = json.get_array();
            int index = 0;
            // A fixed list cannot grow, so its entries are overwritten in place and the count must
            // match exactly.
            if (type.list.isFixed) {
                if (elements.size() != type.list.size(value))
                    Fail("the list must have " + std::to_string(type.list.size(value)) + " entries");
                type.list.each(value, [&](const void* element) {
                    // The step takes the index before the next line raises it, so an error names
                    // the right entry.
                    const Step step(*this, {}, index);
                    Read(*contract.element, const_cast<void*>(element), elements[static_cast<std::size_t>(index++)]);
                });
                break;
            }
            for (const auto& entry : elements) {
                const Step step(*this, {}, index++);
                type.list.add(value, [&](void* element) {
                    // A null entry still goes through `add`, so the entries after it keep their
                    // positions; its element just stays as it was made.
                    if (!entry.is_null() || contract.element->converter) Read(*contract.element, element, entry);
                });
            }
            break;
        }
        case TypeKind::Map:
            if (!json.is_object()) wrong("an object");
            for (const auto& entry : json.get_object()) {
                const std::string_view name(entry.key().data(), entry.key().size());
                const Step step(*this, name);
                type.map.add(
                    value,
                    [&](void* key) {
                        JsonValue text(name);
                        // Names are texts, but an integer cannot be read from one, so "5" is
                        // parsed to 5 first. A name that is no JSON at all, such as abc, therefore
                        // fails with a JsonSyntaxError instead of a JsonShapeError. Other keys get
                        // the text itself, which suits texts and enumerations.
                        if (contract.key->type->kind == TypeKind::Integer) text = ParseJson(name);
                        Read(*contract.key, key, text);
                    },
                    [&](void* target) {
                        if (!entry.value().is_null()) Read(*contract.element, target, entry.value());
                    });
            }
            break;
        case TypeKind::Optional:
            if (json.is_null()) {
                type.holder.clear(value);
                break;
            }
            // A value already there is filled in place, so members that the document lacks
            // survive; `fill` is called only for an empty optional.
            Read(*contract.element, type.holder.get(value) ? type.holder.get(value) : type.holder.fill(value), json);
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

JsonValue ParseJson(std::string_view text, bool isWrittenByPeople) {
    json::parse_options options;
    options.allow_comments = isWrittenByPeople;
    options.allow_trailing_commas = isWrittenByPeople;
    // Read recurses along with the nesting, so this also bounds the stack that a parsed document
    // can use there.
    options.max_depth = 200;
    json::stream_parser parser({}, options);
    boost::system::error_code error;
    // Stops behind the first complete document and tells how far it came, instead of treating
    // further text as an error. That leaves the check of the rest to the code below.
    const auto read = parser.write_some(text.data(), text.size(), error);
    if (!error && read == text.size())
        parser.finish(error);
    else if (!error) {
        // What follows the document must be white space.
        if (text.find_first_not_of(" \t\r\n", read) != text.npos)
            throw JsonSyntaxError("More text behind the JSON", read);
        // The parser must be told that the text is over: a top-level 12 could still go on, and an
        // unclosed [1 is noticed only here.
        parser.finish(error);
    }
    if (error) throw JsonSyntaxError("Not JSON (" + error.message() + ")", read);
    return parser.release();
}

// Boost's own writer: neither a style nor JsonWriteOptions has a say in the result.
std::string WriteJsonValue(const JsonValue& value) { return json::serialize(value); }
