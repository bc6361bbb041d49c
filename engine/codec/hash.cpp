#include "engine/codec/hash.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <stdexcept>

namespace {

std::string Hex(const unsigned char* bytes, size_t count) {
    static constexpr char digits[] = "0123456789abcdef";
    std::string text;
    for (size_t i = 0; i < count; ++i) {
        text += digits[bytes[i] >> 4];
        text += digits[bytes[i] & 15];
    }
    return text;
}

std::string Digest(std::string_view bytes, const EVP_MD* kind) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &length, kind, nullptr)) throw std::runtime_error("No hash");
    return {reinterpret_cast<char*>(digest), length};
}

std::string Hex(const std::string& bytes) {
    return Hex(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
}

}  // namespace

std::string Sha256(std::string_view bytes) { return Digest(bytes, EVP_sha256()); }
std::string Sha1Hex(std::string_view bytes) { return Hex(Digest(bytes, EVP_sha1())); }
std::string Sha256Hex(std::string_view bytes) { return Hex(Sha256(bytes)); }

std::string NewGuid() {
    unsigned char bytes[16];
    if (RAND_bytes(bytes, sizeof(bytes)) != 1) throw std::runtime_error("No random numbers from the system");
    bytes[6] = (bytes[6] & 0x0f) | 0x40;  // version 4: random
    bytes[8] = (bytes[8] & 0x3f) | 0x80;
    std::string text = Hex(bytes, sizeof(bytes));
    for (size_t at : {8, 13, 18, 23}) text.insert(at, "-");
    return text;
}
