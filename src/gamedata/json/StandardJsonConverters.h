// Values that every JSON library writes alike: bytes as base64, points in time as ISO 8601.
#pragma once
#include "engine/data/Json.h"

const JsonConverter* StandardJsonConverter(const TypeTable& type);  // none for other types
