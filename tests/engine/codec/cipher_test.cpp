/*
 * Decrypts one block with the right key and start, then spoils one input at a time and expects
 * nothing back.
 */
#include "engine/codec/cipher.h"

#include <gtest/gtest.h>

#include "engine/codec/base64.h"

namespace {

const std::string locked = *FromBase64("Nj/QYelSx9efCKtNlv0mjQ==");
constexpr const char *key = "0123456789abcdef", *start = "fedcba9876543210";

TEST(Cipher, OpensWhatFits) {
    EXPECT_EQ(DecryptAes(locked, key, start), "castles");
    // This key has sixteen characters too, so its length can't give it away.
    EXPECT_EQ(DecryptAes(locked, "another key here", start), std::nullopt);
    EXPECT_EQ(DecryptAes(locked, "short", start), std::nullopt);
    EXPECT_EQ(DecryptAes(locked, key, "short"), std::nullopt);
    // Fifteen bytes are no whole AES block.
    EXPECT_EQ(DecryptAes(locked.substr(1), key, start), std::nullopt);
    EXPECT_EQ(DecryptAes("", key, start), std::nullopt);
}

}  // namespace
