// The base of everything that a REST call returns.
#pragma once
#include "engine/net/HttpStatusCode.h"

struct RestApiResponse {
    virtual ~RestApiResponse() = default;
    FIELDS(RestApiResponse)
};

// What a server says about a call that failed.
struct RestApiErrorResponse : RestApiResponse {
    std::string Error;
    std::string Message;
    HttpStatusCode StatusCode{};
    std::string ToString() const;
    FIELDS_OF_DERIVED(RestApiErrorResponse, RestApiResponse, Error, Message, StatusCode)
};

class RestApiException : public std::exception {
public:
    RestApiException(std::string error, std::string message, HttpStatusCode statusCode)
        : Error(std::move(error)), Message(std::move(message)), StatusCode(statusCode) {}
    const char* what() const noexcept override { return Message.c_str(); }
    std::string ToString() const;

    std::string Error, Message;
    HttpStatusCode StatusCode;
};
