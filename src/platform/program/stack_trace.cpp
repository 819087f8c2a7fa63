#include "platform/program/stack_trace.h"

#include <dlfcn.h>
#include <execinfo.h>

#include <cstdio>
#include <string_view>

namespace {

constexpr int mostCalls = 24;
thread_local void* calls[mostCalls];
thread_local int callCount = 0;

}  // namespace

// Every "throw" of the program comes through here on its way to the library's function of the same name. Whoever
// catches it later can't see any more where it came from.
extern "C" [[noreturn]] void __cxa_throw(void* thrown, void* type, void (*destroy)(void*)) {
    using Throw = void (*)(void*, void*, void (*)(void*));
    static const auto libraryThrow = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
    callCount = backtrace(calls, mostCalls);
    libraryThrow(thrown, type, destroy);
    __builtin_unreachable();
}

namespace platform {

std::string traceOfLastThrow() {
    std::string trace;
    for (int i = 1; i < callCount; ++i) {  // the first one is the function above
        Dl_info place{};
        if (!dladdr(calls[i], &place) || !place.dli_fname) continue;
        std::string_view file = place.dli_fname;
        file.remove_prefix(file.rfind('/') + 1);  // a report says nothing about the folders of its sender
        char offset[32];
        const auto call = static_cast<char*>(calls[i]) - 1;  // what is noted is where each one goes on
        std::snprintf(offset, sizeof offset, "+%#zx", call - static_cast<char*>(place.dli_fbase));
        trace.append("\n").append(file).append(offset);
    }
    return trace;
}

}  // namespace platform
