#include "engine/codec/cipher.h"

#include <openssl/evp.h>

#include <memory>

namespace {

const EVP_CIPHER* CipherFor(size_t keyLength) {
    switch (keyLength) {
        case 16:
            return EVP_aes_128_cbc();
        case 24:
            return EVP_aes_192_cbc();
        case 32:
            return EVP_aes_256_cbc();
    }
    return nullptr;
}

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

}  // namespace

std::optional<std::string> DecryptAes(std::string_view locked, std::string_view key, std::string_view start) {
    constexpr size_t blockLength = 16;
    const EVP_CIPHER* cipher = CipherFor(key.size());
    if (!cipher || start.size() != blockLength || locked.size() > size_t(1) << 30) return std::nullopt;
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> work(EVP_CIPHER_CTX_new(),
                                                                               EVP_CIPHER_CTX_free);
    std::string text(locked.size() + blockLength, '\0');
    auto* out = reinterpret_cast<unsigned char*>(text.data());
    int length = 0, rest = 0;
    const bool isOpen = EVP_DecryptInit_ex(work.get(), cipher, nullptr, Bytes(key), Bytes(start)) &&
                        EVP_DecryptUpdate(work.get(), out, &length, Bytes(locked), int(locked.size())) &&
                        EVP_DecryptFinal_ex(work.get(), out + length, &rest);
    if (!isOpen) return std::nullopt;
    text.resize(size_t(length + rest));
    return text;
}
