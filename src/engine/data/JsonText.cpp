/*
 * Parses JSON text that may come in pieces, and writes values back as text. Each Write feeds its
 * piece to an incremental parser, whose events ValueBuilder turns into pushes on a stack of
 * values. Finish tells the parser that nothing more comes and takes the one value left on the
 * stack. State carries the parser between the calls, along with how far the text has been read.
 */
#include <boost/json/basic_parser_impl.hpp>
#include <boost/json/serialize.hpp>
#include <boost/json/value_stack.hpp>
#include <charconv>

#include "engine/data/Json.h"

namespace json = boost::json;

namespace {
// Builds the value. The library's own handler rounds some numbers wrongly in their last digit.
class ValueBuilder {
public:
    using Error = boost::system::error_code;
    using View = json::string_view;
    static constexpr std::size_t max_object_size = json::object::max_size(), max_array_size = json::array::max_size(),
                                 max_key_size = json::string::max_size(), max_string_size = json::string::max_size();

    explicit ValueBuilder(json::storage_ptr storage) { _stack.reset(std::move(storage)); }
    json::value Release() { return _stack.release(); }

    bool on_document_begin(Error&) { return true; }
    bool on_document_end(Error&) { return true; }
    bool on_object_begin(Error&) { return true; }
    // The members already lie on the stack as keys and values; this folds the last `count` pairs
    // into one object. After {"a":1,"b":2} count is 2 and four entries become one.
    bool on_object_end(std::size_t count, Error&) { return _stack.push_object(count), true; }
    bool on_array_begin(Error&) { return true; }
    bool on_array_end(std::size_t count, Error&) { return _stack.push_array(count), true; }
    bool on_key_part(View part, std::size_t, Error&) { return _stack.push_chars(part), true; }
    bool on_key(View last, std::size_t, Error&) { return _stack.push_key(last), true; }
    bool on_string_part(View part, std::size_t, Error&) { return _stack.push_chars(part), true; }
    bool on_string(View last, std::size_t, Error&) { return _stack.push_string(last), true; }
    bool on_number_part(View part, Error&) { return _number.append(part.data(), part.size()), true; }
    // The parser's integer is exact, so text kept from a cut number is only dropped, or it would
    // run into the next double.
    bool on_int64(std::int64_t number, View, Error&) { return _number.clear(), _stack.push_int64(number), true; }
    bool on_uint64(std::uint64_t number, View, Error&) { return _number.clear(), _stack.push_uint64(number), true; }
    bool on_double(double number, View text, Error&) {
        // The text holds only the last part of a number cut between two writes: "1.2" was kept and
        // "5" comes now, so "1.25" is read. Where from_chars finds the number out of range, it
        // leaves the parser's own result in place.
        if (!_number.empty()) text = _number.append(text.data(), text.size());
        std::from_chars(text.data(), text.data() + text.size(), number);
        return _number.clear(), _stack.push_double(number), true;
    }
    bool on_bool(bool value, Error&) { return _stack.push_bool(value), true; }
    bool on_null(Error&) { return _stack.push_null(), true; }
    bool on_comment_part(View, Error&) { return true; }
    bool on_comment(View, Error&) { return true; }

private:
    json::value_stack _stack;
    std::string _number;  // what has come of one that is cut in two
};
}  // namespace

struct JsonParser::State {
    json::basic_parser<ValueBuilder> parser;
    // Characters taken by earlier writes, so that errors count from the start of the whole text.
    std::size_t position = 0;
    bool isComplete = false;
};

static json::parse_options OptionsFor(bool isWrittenByPeople) {
    json::parse_options options;
    options.allow_comments = isWrittenByPeople;
    options.allow_trailing_commas = isWrittenByPeople;
    options.max_depth = 200;
    return options;
}

JsonParser::JsonParser(bool isWrittenByPeople)
    : _state(new State{json::basic_parser<ValueBuilder>(OptionsFor(isWrittenByPeople), json::storage_ptr())}) {}
JsonParser::~JsonParser() = default;

void JsonParser::Write(std::string_view part) { Write(part, true); }

void JsonParser::Write(std::string_view part, bool hasMore) {
    auto& [parser, position, isComplete] = *_state;
    boost::system::error_code error;
    const auto read = isComplete ? 0 : parser.write_some(hasMore, part.data(), part.size(), error);
    if (error) throw JsonSyntaxError("Not JSON (" + error.message() + ")", position + read);
    // Stopping early without an error means that the document has ended; from then on only
    // whitespace may follow.
    isComplete |= read < part.size();
    if (const auto more = part.find_first_not_of(" \t\r\n", read); more != part.npos)
        throw JsonSyntaxError("More text behind the JSON", position + more);
    position += part.size();
}

JsonValue JsonParser::Finish() {
    // Only now is a bare 12 known to have no further digits, and a document that is still open
    // becomes an error.
    Write({}, false);
    return _state->parser.handler().Release();
}

JsonValue ParseJson(std::string_view text, bool isWrittenByPeople) {
    JsonParser parser(isWrittenByPeople);
    parser.Write(text);
    return parser.Finish();
}

std::string WriteJsonValue(const JsonValue& value) { return json::serialize(value); }
