#include "engine/net/CurlTransfer.h"

#include <algorithm>
#include <filesystem>
#include <system_error>

#include "engine/net/PinnedKeys.h"
#include "engine/net/Route.h"
#include "engine/services/Files.h"

template<void (CurlTransfer::*Receiver)(std::string_view)>
std::size_t CurlTransfer::Take(char* data, std::size_t, std::size_t size, CurlTransfer* transfer) {
    try {
        (transfer->*Receiver)({data, size});
        return size;
    } catch (...) {
        transfer->_failure = std::current_exception();
        return CURL_WRITEFUNC_ERROR;
    }
}

int CurlTransfer::Connect(CurlTransfer* transfer, curl_socket_t socket, curlsocktype purpose) {
    transfer->_pace.Follow(socket);
    return Route::EndLostLines(nullptr, socket, purpose);
}

std::size_t CurlTransfer::ReadSource(char* data, std::size_t, std::size_t size, CurlTransfer* transfer) {
    transfer->_pace.Adjust();
    return std::fread(data, 1, std::min(size, UploadPace::Piece), transfer->_source);
}

CurlTransfer::CurlTransfer() : _handle(curl_easy_init()) {}

CurlTransfer::CurlTransfer(HttpRequest request, double timeout, DataHandler onData) : CurlTransfer() {
    _request = std::move(request);
    _onData = std::move(onData);
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(_handle, option, value); };
    set(CURLOPT_URL, _request.url.c_str());
    const WebAddress address(_request.url);
    Route::Take(_handle, address);
    set(CURLOPT_ERRORBUFFER, _error);
    set(CURLOPT_TIMEOUT_MS, long(timeout * 1000));
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, long(_request.longestPause));
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 50L);
    set(CURLOPT_REDIR_PROTOCOLS_STR, address.isEncrypted ? "https" : "http,https");

    if (const auto key = PinnedKeys::Of(address); !key.empty()) {
        set(CURLOPT_PINNEDPUBLICKEY, key.c_str());
        set(CURLOPT_SSL_VERIFYPEER, 0L);
        set(CURLOPT_SSL_VERIFYHOST, 0L);
    }
    if (_request.body) {
        SetBody(*_request.body);
    } else if (_request.method != "GET") {
        set(CURLOPT_POSTFIELDS, "");
    }
    // What curl would send by itself. A plain POST becomes a GET where a redirection asks for that; one by name stays.
    const bool isPlain = !_request.body && _request.method == "GET";
    if (_request.method != (isPlain ? "GET" : _source && !_form ? "PUT" : "POST"))
        set(CURLOPT_CUSTOMREQUEST, _request.method.c_str());

    const auto addHeader = [this](const std::string& line) { _headers = curl_slist_append(_headers, line.c_str()); };
    addHeader("Expect:");
    if (_request.body && !_request.body->type.empty())
        addHeader("Content-Type: " + _request.body->type);
    else if (!_form)
        addHeader("Content-Type:");
    for (const auto& [name, value] : _request.headers) addHeader(value.empty() ? name + ";" : name + ": " + value);
    set(CURLOPT_HTTPHEADER, _headers);

    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_WRITEFUNCTION, &Take<&CurlTransfer::Receive>);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_HEADERFUNCTION, &Take<&CurlTransfer::ReceiveHeader>);
}

CurlTransfer::~CurlTransfer() {
    curl_easy_cleanup(_handle);
    curl_slist_free_all(_headers);
    curl_mime_free(_form);
    if (_source) std::fclose(_source);
    if (_target) std::fclose(_target);
    std::error_code ignored;
    if (!_temporary.empty()) std::filesystem::remove(_temporary, ignored);
}

void CurlTransfer::SetBody(const HttpBody& body) {
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(_handle, option, value); };
    if (!body.file.empty()) {
        _source = std::fopen(body.file.c_str(), "rb");
        if (!_source) throw std::system_error(errno, std::generic_category(), body.file);
    }
    if (!body.formField.empty()) {
        _form = curl_mime_init(_handle);
        auto* part = curl_mime_addpart(_form);
        curl_mime_name(part, body.formField.c_str());
        curl_mime_filedata(part, body.file.c_str());
        set(CURLOPT_MIMEPOST, _form);
    } else if (_source) {
        set(CURLOPT_UPLOAD, 1L);
        set(CURLOPT_READDATA, this);
        set(CURLOPT_READFUNCTION, &ReadSource);
        // On a connection of its own: others would keep its pace.
        set(CURLOPT_FRESH_CONNECT, 1L);
        set(CURLOPT_FORBID_REUSE, 1L);
        set(CURLOPT_SOCKOPTDATA, this);
        set(CURLOPT_SOCKOPTFUNCTION, &Connect);
        set(CURLOPT_INFILESIZE_LARGE, curl_off_t(std::filesystem::file_size(body.file)));
        set(CURLOPT_SEEKDATA, _source);
        set(
            CURLOPT_SEEKFUNCTION, +[](std::FILE* file, curl_off_t offset, int origin) {
                return fseeko(file, offset, origin) == 0 ? CURL_SEEKFUNC_OK : CURL_SEEKFUNC_FAIL;
            });
    } else {
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(body.content.size()));
        set(CURLOPT_POSTFIELDS, body.content.c_str());
    }
}

void CurlTransfer::Count(std::size_t bytes) {
    _received += std::int64_t(bytes);
    if (_received > _request.largestAnswer)
        throw HttpError(HttpError::Kind::Failed,
                        "The answer is longer than " + std::to_string(_request.largestAnswer) + " bytes");
}

void CurlTransfer::ReceiveHeader(std::string_view line) {
    Count(line.size());
    if (line.starts_with("HTTP/")) {  // of each answer, redirections too: the last one counts
        Response.headers = {};
        _hasWholeHead = false;
        return;
    }
    if (line == "\r\n" || line == "\n") _hasWholeHead = true;
    const auto colon = line.find(':');
    if (colon == line.npos || colon == 0) return;
    const auto value = line.substr(colon + 1);
    const auto from = value.find_first_not_of(" \t\r\n");
    const auto to = value.find_last_not_of(" \t\r\n");
    try {
        Response.headers.Add(std::string(line.substr(0, colon)),
                             from == value.npos ? "" : std::string(value.substr(from, to - from + 1)));
    } catch (const std::invalid_argument&) {  // one that makes no sense
    }
}

void CurlTransfer::OpenTarget() {
    _temporary = Files::TemporaryBeside(_request.toFile);
    _target = std::fopen(_temporary.c_str(), "wbx");
    if (!_target) throw std::system_error(errno, std::generic_category(), _request.toFile);
}

void CurlTransfer::Receive(std::string_view piece) {
    Count(piece.size());
    long status = 0;
    curl_easy_getinfo(_handle, CURLINFO_RESPONSE_CODE, &status);
    if (_request.progress) {
        curl_off_t total = 0;
        curl_easy_getinfo(_handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
        _request.progress->total = std::max<curl_off_t>(total, 0);
        _request.progress->received += std::int64_t(piece.size());
    }
    if (_onData) {
        _onData(piece);
    } else if (!_request.toFile.empty() && status >= 200 && status <= 299) {
        if (!_target) OpenTarget();
        if (std::fwrite(piece.data(), 1, piece.size(), _target) != piece.size())
            throw std::system_error(errno, std::generic_category(), _request.toFile);
    } else {
        Response.body += piece;
    }
}

// What was sent on an old connection that then ended is sent once more on a new one.
bool CurlTransfer::HasLeft() const {
    long bytes = 0;
    curl_easy_getinfo(_handle, CURLINFO_REQUEST_SIZE, &bytes);
    return bytes > 0;
}

std::exception_ptr CurlTransfer::Finish(CURLcode code) {
    using Kind = HttpError::Kind;
    const auto kind = [&] {
        switch (code) {
            case CURLE_COULDNT_RESOLVE_PROXY:
            case CURLE_COULDNT_RESOLVE_HOST:
            case CURLE_COULDNT_CONNECT:
            case CURLE_SSL_CONNECT_ERROR:
                return HasLeft() ? Kind::Failed : Kind::NotConnected;
            case CURLE_OPERATION_TIMEDOUT:
                return Kind::TimedOut;
            default:
                return Kind::Failed;
        }
    };
    if (_failure) return _failure;
    const std::string why = _error[0] ? _error : curl_easy_strerror(code);
    if (code == CURLE_PEER_FAILED_VERIFICATION || code == CURLE_SSL_PINNEDPUBKEYNOTMATCH)
        return std::make_exception_ptr(ForeignKeyError(why));
    if (code != CURLE_OK) return std::make_exception_ptr(HttpError(kind(), why));
    // To libcurl that is an answer without a body.
    if (!_hasWholeHead) return std::make_exception_ptr(HttpError(Kind::Failed, "The answer broke off in its head"));
    long status = 0;
    curl_easy_getinfo(_handle, CURLINFO_RESPONSE_CODE, &status);
    Response.status = HttpStatusCode(status);
    if (_request.toFile.empty() || !Response.IsSuccess()) return nullptr;
    try {
        if (!_target) OpenTarget();
        if (std::fclose(std::exchange(_target, nullptr)) != 0)
            throw std::system_error(errno, std::generic_category(), _request.toFile);
        Files::Publish(_temporary, _request.toFile);
        _temporary.clear();
    } catch (...) {
        return std::current_exception();
    }
    return nullptr;
}
