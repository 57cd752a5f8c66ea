// Stops what a flow has started when the flow ends, whichever way.
//
//   auto work = CancelOnDisposeCts::Create(ct);      cancelled with ct, with the block, or by work.Cancel()
//   Preload(work.Token()).Forget();
#pragma once
#include <memory>
#include <vector>

#include "engine/core/Task.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

class CancelOnDisposeCts {
public:
    CancelOnDisposeCts() : _source(std::nostopstate) {}  // none
    template<std::same_as<CancelToken>... Tokens>
    static CancelOnDisposeCts Create(const Tokens&... linked) {
        CancelOnDisposeCts scope{CancelSource()};
        (scope.Link(linked), ...);
        return scope;
    }
    CancelOnDisposeCts(CancelOnDisposeCts&& other) noexcept
        : _source(std::exchange(other._source, CancelSource(std::nostopstate))), _links(std::move(other._links)) {}
    CancelOnDisposeCts& operator=(CancelOnDisposeCts&& other) {
        CancelOnDisposeCts next(std::move(other));
        std::swap(_source, next._source);
        std::swap(_links, next._links);
        return *this;
    }
    ~CancelOnDisposeCts() { Dispose(); }

    CancelToken Token() const { return _source.get_token(); }
    void Cancel() { _source.request_stop(); }
    bool IsCancelRequested() const { return _source.stop_requested(); }
    void Dispose() {
        _links.clear();
        _source.request_stop();
    }

private:
    struct Stop {
        CancelSource source;
        // What it stops may end this scope and its last hold on the source.
        void operator()() { CancelSource(source).request_stop(); }
    };
    explicit CancelOnDisposeCts(CancelSource source) : _source(std::move(source)) {}
    void Link(const CancelToken& token) {
        _links.push_back(std::make_unique<std::stop_callback<Stop>>(token, Stop{_source}));
    }

    CancelSource _source;
    std::vector<std::unique_ptr<std::stop_callback<Stop>>> _links;
};

// For components that keep one in a field and replace it with each new piece of work.
class CtsUtility {
public:
    static CancelToken CreateCt(CancelOnDisposeCts& cts) {
        cts = CancelOnDisposeCts::Create();
        return cts.Token();
    }
    static CancelToken CreateLinkedCt(const CancelToken& original, CancelOnDisposeCts& cts) {
        cts = CancelOnDisposeCts::Create(original);
        return cts.Token();
    }
    static void CancelDisposeAndNullify(CancelOnDisposeCts& cts) { cts = {}; }
    // Ends the wait, not the task, when the component's object is destroyed.
    template<class T>
    static Task<T> AttachExternalOnDestroyCt(Task<T> task, Component& target) {
        return Attach(std::move(task), target.Owner().DestroyToken());
    }
};
