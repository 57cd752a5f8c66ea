// One HTTP transfer, as libcurl carries it. It is made on one thread and lives on the network's.
#pragma once
#include <curl/curl.h>

#include "engine/core/Errand.h"
#include "engine/net/HttpMessage.h"
#include "engine/net/UploadPace.h"

class CurlTransfer {
public:
    using DataHandler = std::function<void(std::string_view piece)>;
    CurlTransfer(HttpRequest request, double timeout, DataHandler onData);
    CurlTransfer(const CurlTransfer&) = delete;
    ~CurlTransfer();

    CURL* Handle() const { return _handle; }
    std::exception_ptr Finish(CURLcode code);  // the failure, if it is one
    HttpResponse Response;

private:
    CurlTransfer();
    bool HasLeft() const;
    void SetBody(const HttpBody& body);
    void Count(std::size_t bytes);
    void Receive(std::string_view piece);
    void ReceiveHeader(std::string_view line);
    void OpenTarget();
    // What libcurl calls. It knows no exceptions: Finish says what was thrown.
    static int Connect(CurlTransfer* transfer, curl_socket_t socket, curlsocktype purpose);
    static std::size_t ReadSource(char* data, std::size_t, std::size_t size, CurlTransfer* transfer);
    template<void (CurlTransfer::*Receiver)(std::string_view)>
    static std::size_t Take(char* data, std::size_t, std::size_t size, CurlTransfer* transfer);

    const Errand _errand;
    HttpRequest _request;
    DataHandler _onData;
    CURL* _handle;
    curl_slist* _headers = nullptr;
    curl_mime* _form = nullptr;
    std::FILE* _source = nullptr;
    UploadPace _pace;  // of the source
    std::FILE* _target = nullptr;
    std::int64_t _received = 0;
    bool _hasWholeHead = false;
    std::string _temporary;  // the target's name until it is complete
    std::exception_ptr _failure;
    char _error[CURL_ERROR_SIZE] = {};
};
