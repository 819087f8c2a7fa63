#pragma once

#include <cstddef>
#include <memory>
#include <type_traits>
#include <utility>

namespace platform {

// Base of everything that several places hold at once: display objects, textures, joints.
// An object is born with one reference, which make() hands to its caller, so a constructor may already pass "this" on.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    void retain() const { ++references; }
    void release() const {
        if (--references > 0) return;
        references = dying;  // whoever takes and drops a Ref while the destructor runs doesn't delete it again
        delete this;
    }

    // Empty once the object is destroyed. See Weak.
    std::weak_ptr<Object*> lifeToken() const;

protected:
    Object() = default;
    virtual ~Object() = default;

private:
    static constexpr int dying = 1 << 30;
    mutable int references = 1;
    mutable std::shared_ptr<Object*> token;
};

// A counted pointer to an Object.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : pointer(object) {
        if (pointer) pointer->retain();
    }
    Ref(const Ref& other) : Ref(other.pointer) {}
    Ref(Ref&& other) noexcept : pointer(std::exchange(other.pointer, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.get())) {}
    ~Ref() {
        if (pointer) pointer->release();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(pointer, other.pointer);
        return *this;
    }

    // Takes over the reference that the object was born with.
    static Ref adopt(T* object) {
        Ref ref;
        ref.pointer = object;
        return ref;
    }

    T* get() const { return pointer; }
    T* operator->() const { return pointer; }
    T& operator*() const { return *pointer; }
    operator T*() const { return pointer; }

private:
    T* pointer = nullptr;
};

template <class T, class... Arguments>
Ref<T> make(Arguments&&... arguments) {
    return Ref<T>::adopt(new T(std::forward<Arguments>(arguments)...));
}

// Points to an object without keeping it alive; get() answers nullptr once it is gone.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(T* object) : pointer(object) {
        if (object) token = object->lifeToken();
    }
    Weak(const Ref<T>& object) : Weak(object.get()) {}

    T* get() const { return token.expired() ? nullptr : pointer; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    T* pointer = nullptr;
    std::weak_ptr<Object*> token;
};

}  // namespace platform
