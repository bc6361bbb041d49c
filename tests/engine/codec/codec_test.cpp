/*
 * Holds hashes against known digests, and sends bytes through Base64 and gzip and back. Both
 * decoders answer damaged input with an empty optional instead of throwing.
 */
#include <gmock/gmock.h>

#include "engine/codec/base64.h"
#include "engine/codec/gzip.h"
#include "engine/codec/hash.h"

TEST(Codecs, HashesAreThePublishedOnes) {
    EXPECT_EQ(Sha1Hex("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(Sha256Hex(""), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
    // The fixed 4 is the UUID version for random numbers, and [89ab] its variant.
    EXPECT_THAT(NewGuid(),
                testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    EXPECT_NE(NewGuid(), NewGuid());
}

TEST(Codecs, Base64ComesBackWhateverTheLength) {
    for (std::string bytes : {"", "a", "ab", "abc", "\xff\x00\x7f\n!"}) EXPECT_EQ(FromBase64(ToBase64(bytes)), bytes);
    EXPECT_EQ(ToBase64("Many hands"), "TWFueSBoYW5kcw==");
    // A length that is no multiple of four, a foreign character, and padding before the end.
    for (auto damaged : {"abc", "ab!=", "ab=c"}) EXPECT_EQ(FromBase64(damaged), std::nullopt) << damaged;
}

TEST(Codecs, GzipRefusesDamagedAndExplodingData) {
    std::string text;
    for (int i = 0; i < 5000; ++i) text += std::to_string(i * i);
    std::string packed = Gzip(text);
    EXPECT_LT(packed.size(), text.size());
    EXPECT_EQ(Gunzip(packed), text);
    EXPECT_EQ(Gunzip(Gzip("")), "");
    EXPECT_EQ(Gunzip(packed, 1000), std::nullopt);
    EXPECT_EQ(Gunzip(packed.substr(0, 500)), std::nullopt);
    // A changed byte breaks either the stream or its checksum, and both must be noticed.
    packed[200] = char(~packed[200]);
    EXPECT_EQ(Gunzip(packed), std::nullopt);
    EXPECT_EQ(Gunzip("no gzip at all"), std::nullopt);
}
