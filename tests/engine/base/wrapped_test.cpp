/*
 * Checks that an index past the end wraps round, 7 over three items giving 11, while -1 gives the
 * first.
 */
#include "engine/base/wrapped.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

TEST(Wrapped, BeginsAnewBehindTheLastItem) {
    const std::vector<int> list{10, 11, 12}, empty;
    for (auto [index, item] : {std::pair{0, 10}, {2, 12}, {3, 10}, {7, 11}, {-1, 10}})
        EXPECT_EQ(Wrapped(list, index), item) << index;
    EXPECT_THROW(Wrapped(empty, 0), std::out_of_range);
}

}  // namespace
