#include "engine/base/memory.h"

#include <malloc.h>
#include <sys/mman.h>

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
    mallopt(M_TOP_PAD, most);
    heap = static_cast<char*>(std::aligned_alloc(largePage, largePage));
    mallopt(M_TOP_PAD, largePage);  // a system that refuses so much gives it bit by bit
    if (!heap) return;
    madvise(heap, most, MADV_HUGEPAGE);
    std::free(heap);
}

void Memory::TouchAhead() {
    static int touched = 0;
    constexpr int step = 2 * largePage;
    if (!heap || touched >= usual) return;
    madvise(heap + touched, step, MADV_POPULATE_WRITE);
    touched += step;
}
