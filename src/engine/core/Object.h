// The base of everything that can be destroyed while others still refer to it: scene objects, components, assets.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <stop_token>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

using CancelToken = std::stop_token;
using CancelSource = std::stop_source;

// What an object cancels when it is destroyed: the waits on its own events.
class EndsWithOwner {
public:
    virtual void OwnerDestroyed() = 0;

protected:
    EndsWithOwner();
    EndsWithOwner(const EndsWithOwner&) = delete;
    ~EndsWithOwner() = default;
};

class Object {
public:
    Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    // Every engine object is made here, so that it knows the events that lie within it.
    template<class T, class... Arguments>
    static T* New(Arguments&&... arguments);

    bool IsAlive() const { return _alive; }

    // The name that log lines and error messages give it.
    virtual std::string DisplayName() const { return {}; }

    // Cancelled when the object is destroyed.
    CancelToken DestroyToken();

    // The end of its life in the game: every reference reads as absent from here on, its token is cancelled.
    // The memory goes when the last task that runs in it has ended.
    void Retire();

    // A running member coroutine keeps its object in memory.
    void Pin() { ++_pins; }
    void Unpin() {
        if (--_pins == 0 && !_alive && !_retiring) Free();
    }

protected:
    // When the memory goes: at once, unless a class puts it off to the end of the frame.
    virtual void Free() { delete this; }

private:
    template<class T>
    friend class Ref;
    friend class EndsWithOwner;
    struct Slot {
        std::uint32_t generation;
    };
    struct Construction {
        const char* begin;
        const char* end;
        std::vector<EndsWithOwner*> found;
        Construction* outer;
    };
    static Slot* TakeSlot();
    static inline thread_local Construction* _construction = nullptr;

    void LeaveSlot();

    Slot* _slot;
    std::vector<EndsWithOwner*> _endsWithThis;
    std::unique_ptr<CancelSource> _destroySource;
    int _pins = 0;
    bool _alive = true;
    bool _retiring = false;
};

template<class T, class... Arguments>
T* Object::New(Arguments&&... arguments) {
    static_assert(alignof(T) <= __STDCPP_DEFAULT_NEW_ALIGNMENT__);
    void* memory = ::operator new(sizeof(T));
    Construction construction{static_cast<char*>(memory), static_cast<char*>(memory) + sizeof(T), {}, _construction};
    _construction = &construction;
    T* object;
    try {
        object = new (memory) T(std::forward<Arguments>(arguments)...);
    } catch (...) {
        _construction = construction.outer;
        ::operator delete(memory);
        throw;
    }
    _construction = construction.outer;
    object->_endsWithThis = std::move(construction.found);
    return object;
}

// A weak, checked reference: absent once its target is destroyed. T is an engine object, or an interface that engine
// objects implement. Plain pointers never live across a wait; these may.
template<class T>
class Ref {
public:
    using Target = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) {
        const Object* object = nullptr;
        if constexpr (std::is_base_of_v<Object, T>)
            object = target;
        else
            object = dynamic_cast<const Object*>(target);
        if (!object || !object->IsAlive()) return;
        _target = target;
        _slot = object->_slot;
        _generation = _slot->generation;
    }
    template<class U>
        requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

    T* Get() const { return _target && _slot->generation == _generation ? _target : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

private:
    T* _target = nullptr;
    const Object::Slot* _slot = nullptr;
    std::uint32_t _generation = 0;
};
template<class T>
Ref(T*) -> Ref<T>;

template<class T>
struct std::hash<Ref<T>> {
    std::size_t operator()(const Ref<T>& reference) const noexcept { return std::hash<const void*>{}(reference.Get()); }
};

// Sole owner of an object that is no part of a scene: retires it when the owner goes.
struct RetireObject {
    void operator()(Object* object) const { object->Retire(); }
};
template<class T>
using Owned = std::unique_ptr<T, RetireObject>;
template<class T, class... Arguments>
Owned<T> MakeOwned(Arguments&&... arguments) {
    return Owned<T>(Object::New<T>(std::forward<Arguments>(arguments)...));
}
