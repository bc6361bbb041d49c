#include "engine/draw/warm_memory.h"

#include <malloc.h>

#include <algorithm>

namespace {

// What is given back stays with the game instead of going back to the system.
void KeepWhatIsFreed() {
    static const bool isSet = mallopt(M_MMAP_THRESHOLD, 32 << 20) && mallopt(M_TRIM_THRESHOLD, 128 << 20);
    (void)isSet;
}

}  // namespace

WarmMemory::WarmMemory(size_t bytes) : bytes(bytes) {
    KeepWhatIsFreed();
    memory.reset(static_cast<char*>(std::malloc(bytes)));
    if (!memory) this->bytes = 0;
}

bool WarmMemory::Touch() {
    constexpr size_t page = 4096, atOnce = 32 * page;
    const size_t end = std::min(bytes, touched + atOnce);
    for (; touched < end; touched += page) static_cast<volatile char*>(memory.get())[touched] = 0;
    return touched < bytes;
}
