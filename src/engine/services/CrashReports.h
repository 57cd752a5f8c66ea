// Keeps what led to a failure, for whoever looks into it: a file on this machine for each exception that was logged,
// with the last lines before it.
#pragma once
#include <string>

class CrashReports {
public:
    static void Begin();
    static void SetLogBufferSize(int lines);
    static void SetExceptionCapture(bool isOn);
    static void SetMetadata(const std::string& name, const std::string& value);
    static std::string Folder();  // the newest ten lie there
};
