#include "engine/draw/warm_memory.h"

#include <malloc.h>

#include <cstdlib>
#include <utility>

#include "engine/draw/backstage.h"
#include "engine/draw/gpu.h"

namespace {

constexpr size_t size = 13 << 20;  // for a picture that fills the screen

char* held = nullptr;
std::future<void> touched;

void Touch(char* memory) {
    constexpr size_t page = 4096;
    for (size_t i = 0; i < size; i += page) static_cast<volatile char*>(memory)[i] = 0;
}

}  // namespace

void WarmMemory::Keep() {
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    mallopt(M_ARENA_MAX, 1);
}

void WarmMemory::Refill() {
    if (held || !Gpu::IsSoftware()) return;
    held = static_cast<char*>(std::malloc(size));
    if (held) touched = Backstage::Do([] { Touch(held); });
}

void WarmMemory::Release() {
    if (IsDone(touched)) std::free(std::exchange(held, nullptr));
}
