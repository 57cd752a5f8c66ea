// The platform's own question whether players like the game. Desktops have none.
#pragma once
#include "engine/core/Task.h"
#include "engine/data/Fields.h"

class ReviewManager {
public:
    enum class ErrorCode { NoError, NotAvailable };
    struct ReviewInfo {};
    struct ReviewFlow {
        ErrorCode Error;
        ReviewInfo Info;
    };
    static Task<ReviewFlow> RequestReviewFlow() { co_return ReviewFlow{ErrorCode::NotAvailable, {}}; }
    static Task<ErrorCode> LaunchReviewFlow(ReviewInfo) { co_return ErrorCode::NotAvailable; }
};
ENUM_NAMES(ReviewManager::ErrorCode, NoError, NotAvailable)
