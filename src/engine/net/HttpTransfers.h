// The thread that carries all HTTP transfers. Whoever starts one hears of it on the main thread.
#pragma once
#include <exception>

#include "engine/net/HttpMessage.h"

class HttpTransfers {
public:
    using Ended = std::function<void(HttpResponse response, const std::exception_ptr& failure)>;
    // The number stands for the transfer until it has ended.
    static int Start(HttpRequest request, double timeout, Ended ended);
    static void Cancel(int transfer);  // nothing more is heard of it

    // What stands in the network's place, for tests of bad weather. It keeps the same promises.
    struct Line {
        virtual ~Line() = default;
        virtual int Start(HttpRequest request, double timeout, Ended ended) = 0;
        virtual void Cancel(int transfer) = 0;
    };
    static inline Line* InPlaceOfTheNetwork = nullptr;
};
