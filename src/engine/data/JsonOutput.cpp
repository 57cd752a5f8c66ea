/*
 * Writes values as JSON text into one string, which is handed to a sink in pieces if the options
 * name one. The Write overloads walk a value by its contract and call the small methods for
 * numbers, texts and brackets. Those rely on BeforeValue for commas and line breaks, which it
 * works out from _afterName and from _hasEntries, a stack with one flag for each open object or
 * array. Begin and End calls must therefore pair up, and inside an object a Name comes before its
 * value.
 */
#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/data/Json.h"

JsonOutput::JsonOutput(const JsonStyle& style, JsonWriteOptions options)
    : _style(style), _options(std::move(options)) {}

// With a sink the rest goes there and the returned text is empty; without one the whole document
// is returned.
std::string JsonOutput::Finish() {
    Flush(true);
    return std::move(_text);
}

void JsonOutput::Flush(bool all) {
    // Short text is held back until 65,536 bytes have gathered or the end is reached. The check
    // runs when an object or array closes, so a long list of plain numbers stays in memory until
    // its bracket. The sink can be called several times and has to join the pieces.
    if (!_options.sink || (!all && _text.size() < 65536)) return;
    _options.sink(_text);
    _text.clear();
}

void JsonOutput::NewLine() {
    if (!_options.indented) return;
    _text += '\n';
    // The depth is the number of open brackets, so the End methods pop their level first and the
    // closing bracket lines up with its opener.
    _text.append(_hasEntries.size() * 2, ' ');
}

void JsonOutput::BeforeValue() {
    // Name has already put the comma and the colon, so the value follows directly and the flag is
    // used up.
    if (_afterName) {
        _afterName = false;
        return;
    }
    if (_hasEntries.empty()) return;
    // For the list 1, 2 the flag starts false, so 1 gets no comma and sets it; 2 finds it true and
    // is written after a comma. A value outside any bracket returned above.
    if (_hasEntries.back()) _text += ',';
    _hasEntries.back() = true;
    NewLine();
}

void JsonOutput::Null() { BeforeValue(), _text += "null"; }
void JsonOutput::Bool(bool value) { BeforeValue(), _text += value ? "true" : "false"; }

void JsonOutput::Integer(std::int64_t value) {
    BeforeValue();
    // The longest 64-bit number takes 20 characters, sign included, so to_chars cannot run out of
    // room. It writes no final zero, hence the append up to ptr.
    char digits[24];
    _text.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
}

// Kept apart from Integer because values above 9,223,372,036,854,775,807 would come out negative
// there.
void JsonOutput::Unsigned(std::uint64_t value) {
    BeforeValue();
    char digits[24];
    _text.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
}

// A template, so that to_chars finds the shortest text for the width at hand: the float 0.1 gives
// 0.1, where the same value widened to double would give 0.10000000149011612.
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
    // The number 3 comes out of to_chars as "3" and is written as 3.0, which marks it as a
    // floating number. A text with an exponent, such as 1e+20, is left alone.
    if (std::none_of(digits, end, [](char c) { return c == '.' || c == 'e'; })) text += ".0";
}

void JsonOutput::Float(float value) { BeforeValue(), AppendNumber(_text, value); }
void JsonOutput::Double(double value) { BeforeValue(), AppendNumber(_text, value); }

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

// BeforeValue has to run before the push, since the comma belongs to the level outside the new
// bracket.
void JsonOutput::BeginObject() { BeforeValue(), _text += '{', _hasEntries.push_back(false); }
void JsonOutput::BeginArray() { BeforeValue(), _text += '[', _hasEntries.push_back(false); }

void JsonOutput::Name(std::string_view name) {
    // Text puts the comma before the name through BeforeValue. The flag is set afterwards, or the
    // name itself would use it up.
    Text(name);
    _text += _options.indented ? ": " : ":";
    _afterName = true;
}

void JsonOutput::EndObject() {
    // Read before the pop takes the flag away. An object without entries stays {} on one line.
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

void JsonOutput::Write(const TypeTable& type, const void* value) { Write(ContractOf(type, value), value); }

// A value is written by its own type, not by the one that it is known as.
const JsonStyle::Contract& JsonOutput::ContractOf(const TypeTable& declared, const void* value) const {
    // A type without dynamicType, or an actual type that the registry does not know, falls back to
    // the declared one.
    const auto* actual = declared.dynamicType ? TypeRegistry::Find(*declared.dynamicType(value)) : nullptr;
    return _style.ContractOf(actual ? *actual : declared);
}

// Asked only for the members of records, so list entries and map values keep their places even
// when they are null or zero.
bool JsonOutput::IsLeftOut(const JsonStyle::Contract& contract, const void* value) const {
    const auto& type = *contract.type;
    if (!_style.writesNulls) {
        // Empty holders and references are dropped by the style alone, whether or not
        // leavesOutDefaults is set.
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
            // Here the bytes are compared, not the values: a float of -0.0 counts as zero as a
            // member of its own, but inside a record its sign bit keeps the record in the output.
            return type.isPlainMemory && std::ranges::all_of(std::span(static_cast<const char*>(value), type.size),
                                                             [](char byte) { return byte == 0; });
        default:
            return false;
    }
}

void JsonOutput::WriteRecord(const JsonStyle::Contract& contract, const void* value) {
    // Does the work of Name with the text that the contract has already quoted and escaped, so
    // member names are not escaped again for each record.
    const auto write = [&](const JsonStyle::Member& member, const void* part) {
        if (IsLeftOut(*member.contract, part)) return;
        BeforeValue();
        _text += member.quoted;
        _text += _options.indented ? ": " : ":";
        _afterName = true;
        Write(*member.contract, part);
    };
    // Runs before any member is looked at, so what it changes in the value is still written.
    if (contract.type->beforeWrite) contract.type->beforeWrite(value);
    BeginObject();
    // Not subject to IsLeftOut, because ReadOwned fails without this member.
    if (!contract.discriminator.empty()) {
        Name(contract.discriminator);
        Text(contract.discriminatorValue);
    }
    for (const auto& member : contract.members) {
        if (member.field)
            write(member, member.field->in(const_cast<void*>(value)));
        else
            member.property->get(value, [&](const void* part) { write(member, part); });
    }
    EndObject();
}

void JsonOutput::WriteEnumeration(const JsonStyle::Contract& contract, const void* value) {
    const auto& type = *contract.type;
    const auto number = type.integer.get(value);
    // If two names share a number, the first is written. A number without a name falls through to
    // Integer.
    const auto name = std::ranges::find(type.names, number, &std::pair<std::string_view, std::int64_t>::second);
    if (contract.byName && name != type.names.end())
        Text(name->first);
    else
        Integer(number);
}

void JsonOutput::WriteMap(const JsonStyle::Contract& contract, const void* value) {
    BeginObject();
    contract.type->map.each(value, [&](const void* key, const void* entry) {
        // The key is written on its own first, so that converters and enumeration names apply to
        // it as to other values.
        JsonOutput text(_style);
        text.Write(*contract.key, key);
        std::string name = text.Finish();
        // A text key arrives quoted and escaped and is turned back into plain text, or Name would
        // escape it a second time. A key such as 7 has no quotes yet and gets them from Name.
        if (name.starts_with('"')) name = std::string(ParseJson(name).as_string());
        Name(_style.KeyText(std::move(name)));
        Write(*contract.element, entry);
    });
    EndObject();
}

// Keeps the addresses of the owned objects being written, so a loop ends in an error instead of
// endless recursion. The outermost value is not recorded: if A owns B and B leads back to A, the
// loop is noticed on reaching B again. The same object may still appear twice side by side, as it
// is taken off once written.
void JsonOutput::WriteOwned(const TypeTable& declared, const void* value) {
    if (std::ranges::find(_open, value) != _open.end())
        throw std::logic_error("A " + std::string(declared.name) + " refers back to itself");
    _open.push_back(value);
    Write(declared, value);
    _open.pop_back();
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
            // The number comes as signed 64 bits, and the cast restores large unsigned ones: -1
            // stands for 18,446,744,073,709,551,615.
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
        case TypeKind::Enumeration:
            WriteEnumeration(contract, value);
            break;
        case TypeKind::Record:
            WriteRecord(contract, value);
            break;
        case TypeKind::List:
            BeginArray();
            type.list.each(value, [&](const void* element) { Write(*contract.element, element); });
            EndArray();
            break;
        case TypeKind::Map:
            WriteMap(contract, value);
            break;
        case TypeKind::Optional:
        case TypeKind::Owned:
            if (const void* target = type.holder.get(value); !target)
                Null();
            else if (type.kind == TypeKind::Optional)
                Write(*contract.element, target);
            else
                WriteOwned(*contract.element->type, target);
            break;
        case TypeKind::Reference:
            throw std::logic_error("A " + std::string(type.name) + " has no JSON form here");
        case TypeKind::Plain:
            throw std::logic_error("A " + std::string(type.name) + " has no description");
    }
}
