// Reads and writes any described type as JSON. How names, enumerations and single types look is the style's business:
// the game's wires and files have one, authored content another.
#pragma once
#include <boost/json/value.hpp>
#include <functional>
#include <memory>
#include <shared_mutex>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/data/Fields.h"
#include "engine/data/JsonValue.h"

// The text is no JSON.
struct JsonSyntaxError : std::runtime_error {
    JsonSyntaxError(const std::string& message, std::size_t position);
    std::size_t position;
};
// The JSON does not fit the type. The path leads to the value: "children[2].Label.Size".
struct JsonShapeError : std::runtime_error {
    JsonShapeError(std::string path, const std::string& message);
    std::string path;
};

// One of them is a single value of the wrong kind: a text where a number belongs.
struct JsonValueError : JsonShapeError {
    using JsonShapeError::JsonShapeError;
};

class JsonOutput;
class JsonInput;

// Writes and reads a type that does not travel as its members.
struct JsonConverter {
    std::function<void(const void* value, JsonOutput&)> write;
    std::function<void(void* value, const JsonValue&, JsonInput&)> read;
};

enum class JsonTraceLevel { Off, Error, Warning, Info, Verbose };

class JsonStyle {
public:
    virtual ~JsonStyle() = default;

    // Asked once for each type and member, then remembered.
    virtual std::string MemberName(const TypeTable& owner, const FieldEntry& field) const {
        return std::string(field.name);
    }
    virtual bool IsIgnored(const TypeTable& owner, const FieldEntry& field) const { return false; }
    virtual const JsonConverter* ConverterOf(const TypeTable& type) const { return nullptr; }
    virtual bool IsWrittenByName(const TypeTable& enumeration) const { return true; }
    virtual std::string PropertyName(const TypeTable& owner, const PropertyEntry& property) const {
        return std::string(property.name);
    }
    // The member that tells the types of a family apart, e.g. "type". Asked for the base and for each type derived from
    // it; empty where none is written.
    virtual std::string DiscriminatorOf(const TypeTable& type) const { return {}; }
    virtual std::string DiscriminatorValue(const TypeTable& type) const { return std::string(type.name); }

    virtual std::string KeyText(std::string key) const { return key; }  // a map's key as written

    // What happens while reading, for those who look for a mistake.
    virtual void Trace(JsonTraceLevel level, const std::string& message, const std::exception_ptr& failure) const {}
    JsonTraceLevel traceLevel = JsonTraceLevel::Off;

    // How many bytes a document may make of each of its characters, beyond the first million; 0 for any number. One of
    // thousands of empty records comes from somebody who means harm.
    std::size_t largestGrowth = 0;
    bool refusesUnknownMembers = false;
    bool skipsNulls = false;      // a member given as null keeps its value
    bool matchesAnyCase = false;  // member names match without regard to case, after an exact match failed
    bool writesNulls = false;

private:
    friend class JsonOutput;
    friend class JsonInput;
    struct Contract;
    struct Member {
        const FieldEntry* field;  // or
        const PropertyEntry* property;
        std::string name;
        std::string quoted;  // "name": ready to write
        const Contract* contract;
    };
    struct Contract {
        const TypeTable* type = nullptr;
        const JsonConverter* converter = nullptr;
        bool byName = false;
        std::vector<Member> members;  // the properties last
        std::size_t fieldCount = 0;
        std::unordered_map<std::string_view, const Member*> byMemberName;
        const Contract* element = nullptr;  // of a list, an optional, a map's values
        const Contract* key = nullptr;
        std::string discriminator, discriminatorValue;
        std::unordered_map<std::string, const TypeTable*> family;  // what an owned value may be
    };
    const Contract& ContractOf(const TypeTable& type) const;
    mutable std::shared_mutex _mutex;
    mutable std::unordered_map<const TypeTable*, std::unique_ptr<Contract>> _contracts;
};

struct JsonWriteOptions {
    bool indented = false;
    bool leavesOutDefaults = false;
    // Gets the text piece by piece instead of at the end.
    std::function<void(std::string_view)> sink;
};

class JsonOutput {
public:
    JsonOutput(const JsonStyle& style, JsonWriteOptions options = {});

    void Write(const TypeTable& type, const void* value);
    template<class T>
    void Write(const T& value) {
        Write(TableOf<T>(), &value);
    }
    std::string Finish();

    // For converters.
    void Null();
    void Bool(bool value);
    void Integer(std::int64_t value);
    void Unsigned(std::uint64_t value);
    void Float(float value);  // the shortest text that reads back the same, ".0" where it is whole
    void Double(double value);
    void Text(std::string_view text);
    void BeginObject();
    void Name(std::string_view name);
    void EndObject();
    void BeginArray();
    void EndArray();

private:
    const JsonStyle::Contract& ContractOf(const TypeTable& declared, const void* value) const;
    void Write(const JsonStyle::Contract& contract, const void* value);
    void WriteRecord(const JsonStyle::Contract& contract, const void* value);
    void WriteEnumeration(const JsonStyle::Contract& contract, const void* value);
    void WriteMap(const JsonStyle::Contract& contract, const void* value);
    void WriteOwned(const TypeTable& declared, const void* value);
    bool IsLeftOut(const JsonStyle::Contract& contract, const void* value) const;
    void BeforeValue();
    void NewLine();
    void Flush(bool all);

    const JsonStyle& _style;
    JsonWriteOptions _options;
    std::string _text;
    std::vector<bool> _hasEntries;  // one for each open object or array
    bool _afterName = false;
    std::vector<const void*> _open;  // the owned values being written: none may come again inside itself
};

class JsonInput {
public:
    explicit JsonInput(const JsonStyle& style) : _style(style) {}
    virtual ~JsonInput() = default;

    // Fills an object in place: members that the document lacks keep their values, lists are added to.
    void Read(const TypeTable& type, void* value, const JsonValue& json);
    template<class T>
    void Read(T& value, const JsonValue& json) {
        Read(TableOf<T>(), &value, json);
    }

    // Finds what a reference names. Only some documents can hold any.
    virtual void ReadReference(const TypeTable& type, void* reference, const JsonValue& json) {
        Fail("nothing can be referred to here");
    }

    // Names the place that is being read.
    template<class Error = JsonShapeError>
    [[noreturn]] void Fail(const std::string& message) const {
        const Error error(PathText(), message);
        if (_style.traceLevel >= JsonTraceLevel::Error)
            _style.Trace(JsonTraceLevel::Error, error.what(), std::make_exception_ptr(error));
        throw error;
    }
    // Names a part of the path while it lives.
    class Step {
    public:
        Step(JsonInput& input, std::string_view name, int index = -1);
        ~Step() { _input._path.pop_back(); }

    private:
        JsonInput& _input;
    };

private:
    struct Place {
        std::string_view name;
        int index;
    };
    std::string PathText() const;
    void Read(const JsonStyle::Contract& contract, void* value, const JsonValue& json);
    void ReadMembers(const JsonStyle::Contract& contract, void* value, const boost::json::object& json);
    void ReadOwned(const JsonStyle::Contract& contract, void* value, const JsonValue& json);
    void ReadList(const JsonStyle::Contract& contract, void* value, const boost::json::array& json);
    void ReadMap(const JsonStyle::Contract& contract, void* value, const boost::json::object& json);
    void ReadInteger(const TypeTable& type, void* value, const JsonValue& json) const;
    void ReadEnumeration(const TypeTable& type, void* value, const JsonValue& json) const;
    double ReadNumber(const TypeTable& type, const JsonValue& json) const;
    [[noreturn]] void Expected(const char* wanted, const TypeTable& type, const JsonValue& json) const;
    void Grow(const TypeTable& type);

    const JsonStyle& _style;
    std::vector<Place> _path;
    std::size_t _charactersRead = 0;  // at least
    std::size_t _bytesMade = 0;
};

// Takes a text piece by piece. Comments and trailing commas are allowed where people write it.
class JsonParser {
public:
    explicit JsonParser(bool isWrittenByPeople = false);
    ~JsonParser();
    void Write(std::string_view part);
    JsonValue Finish();

private:
    struct State;
    void Write(std::string_view part, bool hasMore);
    std::unique_ptr<State> _state;
};
JsonValue ParseJson(std::string_view text, bool isWrittenByPeople = false);
std::string WriteJsonValue(const JsonValue& value);

template<class T>
std::string ToJson(const T& value, const JsonStyle& style, JsonWriteOptions options = {}) {
    JsonOutput output(style, std::move(options));
    output.Write(value);
    return output.Finish();
}
template<class T>
T FromJson(std::string_view text, const JsonStyle& style) {
    T value{};
    JsonInput(style).Read(value, ParseJson(text));
    return value;
}
