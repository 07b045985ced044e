#include <cstdlib>  // which says what C library this is

#include "engine/base/memory.h"

#ifdef __GLIBC__
#include <malloc.h>

void Memory::Prepare() {
    mallopt(M_MMAP_THRESHOLD, 128 * 1024);  // else the room of pictures that are gone stays with the process
    mallopt(M_ARENA_MAX, 2);                // as does what each thread has for itself
}

void Memory::GiveBack() { malloc_trim(0); }
#else
void Memory::Prepare() {}
void Memory::GiveBack() {}
#endif
