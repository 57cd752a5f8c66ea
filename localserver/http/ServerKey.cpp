#include "localserver/http/ServerKey.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509.h>

#include <filesystem>
#include <memory>
#include <stdexcept>

#include "engine/net/PinnedKeys.h"
#include "engine/services/Files.h"

namespace {

template<auto Free>
struct FreedBy {
    void operator()(auto* thing) const { Free(thing); }
};
using Key = std::unique_ptr<EVP_PKEY, FreedBy<EVP_PKEY_free>>;
using Certificate = std::unique_ptr<X509, FreedBy<X509_free>>;
using Buffer = std::unique_ptr<BIO, FreedBy<BIO_free>>;

void Check(bool isDone) {
    if (!isDone) throw std::runtime_error("The server's key cannot be made or read");
}

std::string MakeKey() {
    const Key key(EVP_EC_gen("P-256"));
    const Certificate certificate(X509_new());
    const Buffer text(BIO_new(BIO_s_mem()));
    Check(key && certificate && text);
    constexpr long years = 50 * 365 * 86400L;  // games look at the key alone
    auto* name = X509_get_subject_name(certificate.get());
    const auto* owner = reinterpret_cast<const unsigned char*>("Duskline server");
    Check(X509_set_version(certificate.get(), 2) && ASN1_INTEGER_set(X509_get_serialNumber(certificate.get()), 1) &&
          X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -86400) &&
          X509_gmtime_adj(X509_getm_notAfter(certificate.get()), years) &&
          X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, owner, -1, -1, 0) &&
          X509_set_issuer_name(certificate.get(), name) && X509_set_pubkey(certificate.get(), key.get()) &&
          X509_sign(certificate.get(), key.get(), EVP_sha256()) &&
          PEM_write_bio_PrivateKey(text.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr) &&
          PEM_write_bio_X509(text.get(), certificate.get()));
    char* data = nullptr;
    const auto size = BIO_get_mem_data(text.get(), &data);
    return {data, std::size_t(size)};
}

std::string FingerprintOf(const std::string& pem) {
    const Buffer text(BIO_new_mem_buf(pem.data(), int(pem.size())));
    const Key key(PEM_read_bio_PrivateKey(text.get(), nullptr, nullptr, nullptr));
    Check(key != nullptr);
    return PinnedKeys::FingerprintOf(key.get());
}

}  // namespace

ServerKey ServerKey::In(const std::string& folder) {
    const auto file = folder + "/key.pem";
    if (!std::filesystem::exists(file)) Files::Save(file, MakeKey(), Files::Access::OwnerOnly);
    return {file, FingerprintOf(Files::Read(file))};
}
