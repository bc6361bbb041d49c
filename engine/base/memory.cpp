/*
 * Lets the heap grow once by a great piece and remembers where it begins; TouchAhead then walks
 * through it and does nothing if Keep didn't get it.
 */
#include "engine/base/memory.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdlib>
#include <limits>

namespace {

constexpr int largePage = 2 << 20, most = 1 << 30, usual = 320 << 20;
char* heap = nullptr;

}  // namespace

void Memory::Keep() {
    if (heap) return;
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
    mallopt(M_ARENA_MAX, 1);
    // Holds for the next growth of the heap, which the allocation below is to cause.
    mallopt(M_TOP_PAD, most);
    auto* begin = static_cast<char*>(std::aligned_alloc(largePage, largePage));
    mallopt(M_TOP_PAD, largePage);
    // A system that refuses so much gives it bit by bit, and sanitizers take it elsewhere.
    if (begin && static_cast<char*>(sbrk(0)) - begin >= most) {
        madvise(begin, most, MADV_HUGEPAGE);
        heap = begin;
    }
    std::free(begin);
}

void Memory::TouchAhead() {
    static int touched = 0;
    // 4 MiB a call: 80 calls reach `usual`.
    constexpr int step = 2 * largePage;
    if (!heap || touched >= usual) return;
    madvise(heap + touched, step, MADV_POPULATE_WRITE);
    touched += step;
}
