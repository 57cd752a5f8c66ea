// Components that own their scene object and destroy it when they are disposed of: flows, and screens that first take
// their leave.
//
//   const auto ends = DisposeAtEnd(process);      at the end of the block
//   auto& screen = scopes.Add(Screen::Show());    at the end of WithScopes, once its outro has played
#pragma once
#include "foundation/Scopes.h"

class IRuntimeDestroyOnDispose {
public:
    virtual ~IRuntimeDestroyOnDispose() = default;
    virtual void Dispose();
    virtual void PreDisposeDestroy() {}
};

class IRuntimeDestroyOnDisposeAsync {
public:
    virtual ~IRuntimeDestroyOnDisposeAsync() = default;
    // Awaits the outro, then destroys the object: also when the outro fails, which the caller hears of afterwards.
    virtual Task<> DisposeAsync();
    virtual Task<> PreDisposeDestroyAsync() = 0;
};

template<class T>
Scope DisposeAtEnd(T& process) {
    return Scope([process = Ref<T>(&process)] {
        if (process) process->Dispose();
    });
}

// For those that may be gone by now.
inline void DisposeDestroy(const Ref<IRuntimeDestroyOnDispose>& disposable) {
    if (disposable) disposable->Dispose();
}
inline Task<> DisposeDestroyAsync(const Ref<IRuntimeDestroyOnDisposeAsync>& disposable) {
    return disposable ? disposable->DisposeAsync() : Finished();
}
