// Things that are used again and again: taken, given back, never freed. For the main thread.
//
//   auto hits = ListPool<Hit>::Get();      an empty std::vector<Hit>, given back at the end of the block
#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "foundation/D.h"

template<class T>
class ObjectPool {
public:
    using Action = std::function<void(T&)>;

    explicit ObjectPool(
        Action actionOnGet = {}, Action actionOnRelease = {},
        std::function<std::unique_ptr<T>()> factory = [] { return std::make_unique<T>(); })
        : m_ActionOnGet(std::move(actionOnGet)),
          m_ActionOnRelease(std::move(actionOnRelease)),
          m_Factory(std::move(factory)) {}

    // The one that came back last.
    T& Get() {
        if (m_Stack.empty()) m_Stack.push_back(_made.emplace_back(m_Factory()).get());
        T& element = *m_Stack.back();
        m_Stack.pop_back();
        if (m_ActionOnGet) m_ActionOnGet(element);
        return element;
    }
    // One that is idle already is refused: two would get it.
    void Release(T& element) {
        if (std::ranges::find(m_Stack, &element) != m_Stack.end()) {
            D::Error("Internal error. Trying to destroy object that is already released to pool.");
            return;
        }
        if (m_ActionOnRelease) m_ActionOnRelease(element);
        m_Stack.push_back(&element);
    }

    int CountAll() const { return int(_made.size()); }
    int CountInactive() const { return int(m_Stack.size()); }
    int CountActive() const { return CountAll() - CountInactive(); }

private:
    std::vector<std::unique_ptr<T>> _made;
    std::vector<T*> m_Stack;
    Action m_ActionOnGet, m_ActionOnRelease;
    std::function<std::unique_ptr<T>()> m_Factory;
};

// Holds something of a pool and gives it back at the end.
template<class T>
class PooledObject {
public:
    explicit PooledObject(ObjectPool<T>& pool) : _pool(&pool), _target(&pool.Get()) {}
    PooledObject(PooledObject&& other) noexcept : _pool(other._pool), _target(std::exchange(other._target, nullptr)) {}
    PooledObject& operator=(PooledObject&&) = delete;
    ~PooledObject() {
        if (_target) _pool->Release(*_target);
    }
    T& operator*() const { return *_target; }
    T* operator->() const { return _target; }

private:
    ObjectPool<T>* _pool;
    T* _target;
};

template<class Collection>
class CollectionPool {
public:
    static PooledObject<Collection> Get() {
        static auto& pool = *new ObjectPool<Collection>({}, [](Collection& collection) { collection.clear(); });
        return PooledObject<Collection>(pool);
    }
};
template<class T>
using ListPool = CollectionPool<std::vector<T>>;
template<class T>
using HashSetPool = CollectionPool<std::unordered_set<T>>;
template<class Key, class Value>
using DictionaryPool = CollectionPool<std::unordered_map<Key, Value>>;

// Lists that start with a number of empty elements.
template<class T>
class ArrayPoolExact {
public:
    static PooledObject<std::vector<T>> Get(std::size_t size) {
        auto array = ListPool<T>::Get();
        array->resize(size);
        return array;
    }
    static PooledObject<std::vector<T>> GetListAsArray(const std::vector<T>& list) {
        auto array = ListPool<T>::Get();
        *array = list;
        return array;
    }
};
