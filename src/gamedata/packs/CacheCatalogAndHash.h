// Catalogs and their hashes are fetched once for each address, then read from this device: a pack's address changes
// with its content.
#pragma once
#include "engine/net/HttpMessage.h"

// May change a request for content before it is sent.
class IWebRequestModifier {
public:
    virtual ~IWebRequestModifier() = default;
    virtual void ModifyWebRequest(HttpRequest& webRequest) = 0;
};

class CacheCatalogAndHash final : public IWebRequestModifier {
public:
    void ModifyWebRequest(HttpRequest& webRequest) override;
    static void ClearCache();

private:
    static std::string CachePath();
};

class ContentWebRequestOverride {
public:
    static void Init();  // at the start of the game
};
