// The folder that a pack is built in. What the last cooking left there is used again. What players can see changes only
// when a catalog is published.
#pragma once
#include <map>

#include "cooker/Generator.h"

namespace cook {

class PackFolder {
public:
    PackFolder(std::string folder, PackCatalog last);

    // An asset of the last cooking, if its bytes are still there.
    const PackAsset* Find(const std::string& key) const;

    // By key, what was made now, or nothing for what is as it was.
    PackCatalog WriteBundles(const std::map<std::string, const Output*>& assets) const;
    std::shared_ptr<Pack> Open(const PackCatalog& catalog) const;
    void Publish(const PackCatalog& catalog) const;
    void RemoveLeftovers(const PackCatalog& used) const;  // and what is published

private:
    PackBundle WriteBundle(const std::string& name, std::vector<PackAsset>& assets,
                           const std::map<std::string, const Output*>& outputs) const;

    std::string _folder;
    PackCatalog _last;
    std::shared_ptr<Pack> _lastPack;
    std::map<std::string, const PackAsset*> _lastAssets;
};

}  // namespace cook
