// The address of this device for messages; empty where it has none.
#pragma once
#include "engine/data/Fields.h"

struct QvrFirebasePushToken {
    std::string TokenData;
    FIELDS(QvrFirebasePushToken, TokenData)

    bool IsAvailable() const { return !TokenData.empty(); }
    friend bool operator==(const QvrFirebasePushToken&, const QvrFirebasePushToken&) = default;
};
