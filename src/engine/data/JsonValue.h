// The name of a JSON document's value, for headers that only pass it on. Who looks into one reads engine/data/Json.h.
#pragma once

namespace boost::json {
class value;
}
using JsonValue = boost::json::value;
class JsonInput;
