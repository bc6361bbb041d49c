#pragma once
#include <functional>
#include <optional>

// State that belongs to a whole class and would otherwise be a plain static: it lives as
// long as the process. Being held here, tests can play a restart of the process without
// leaving it.
//
//   static inline ClassState<int> battlesPlayed{0};
//   ++*battlesPlayed;
class ClassStateBase {
protected:
    ClassStateBase();
    ~ClassStateBase();
    ClassStateBase(const ClassStateBase&) = delete;

private:
    friend void RestartProcess();
    virtual void Renew() = 0;
};

// Puts every ClassState back to its first value.
void RestartProcess();

template <class T>
class ClassState final : ClassStateBase {
public:
    // Whatever makes the first value makes it anew at each restart.
    ClassState() : make([this] { value.emplace(); }) { make(); }
    template <class First, class... Rest>
    explicit ClassState(First first, Rest... rest) : make([=, this] { value.emplace(first, rest...); }) {
        make();
    }

    T& operator*() { return *value; }
    T* operator->() { return &*value; }

private:
    void Renew() override { make(); }

    std::optional<T> value;
    std::function<void()> make;
};
