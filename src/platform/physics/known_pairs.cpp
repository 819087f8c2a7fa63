#include "platform/physics/known_pairs.h"

#include <box2d/box2d.h>
#include <dlfcn.h>

#include <unordered_set>

void platform::rememberPairs() {}

// Box2D looks up every pair of pieces that come near each other among all contacts of one body, also those that are
// refused afterwards: in a heap of wheels that takes ten times as long as all the rest. So the library's two functions
// that make and destroy contacts are reached through these, and see only pairs that are new and wanted.
//
// They lean on how these functions are built, so they serve one version of the library (cmake/libraries.cmake).
#ifdef HAS_KNOWN_BOX2D

namespace {

using Proxies = std::pair<const b2FixtureProxy*, const b2FixtureProxy*>;

struct ProxiesHash {
    std::size_t operator()(const Proxies& pair) const {
        const auto first = reinterpret_cast<std::uintptr_t>(pair.first) / alignof(b2FixtureProxy);
        return first * 0x9E3779B97F4A7C15u ^ reinterpret_cast<std::uintptr_t>(pair.second);
    }
};

// Never destroyed, like the world itself.
auto& pairsInContact = *new std::unordered_set<Proxies, ProxiesHash>;

Proxies pairOf(const b2FixtureProxy* a, const b2FixtureProxy* b) { return std::minmax(a, b); }

template <class Function>
Function libraryFunction(const char* name) {
    return reinterpret_cast<Function>(dlsym(RTLD_NEXT, name));
}

}  // namespace

void b2ContactManager::AddPair(void* first, void* second) {
    static const auto addPair =
        libraryFunction<void (*)(b2ContactManager*, void*, void*)>("_ZN16b2ContactManager7AddPairEPvS0_");
    const auto *a = static_cast<b2FixtureProxy*>(first), *b = static_cast<b2FixtureProxy*>(second);
    const Proxies pair = pairOf(a, b);
    if (a->fixture->GetBody() == b->fixture->GetBody() || pairsInContact.contains(pair)) return;
    if (!b->fixture->GetBody()->ShouldCollide(a->fixture->GetBody())) return;
    if (m_contactFilter && !m_contactFilter->ShouldCollide(a->fixture, b->fixture)) return;
    // The library would look for the pair among all contacts of the second body: it sees none of them meanwhile.
    b2ContactEdge*& contacts = b->fixture->GetBody()->m_contactList;
    b2ContactEdge* const known = std::exchange(contacts, nullptr);
    addPair(this, first, second);
    if (!contacts) {
        contacts = known;
        return;
    }
    pairsInContact.insert(pair);
    contacts->next = known;
    if (known) known->prev = contacts;
}

void b2ContactManager::Destroy(b2Contact* contact) {
    static const auto destroy =
        libraryFunction<void (*)(b2ContactManager*, b2Contact*)>("_ZN16b2ContactManager7DestroyEP9b2Contact");
    pairsInContact.erase(pairOf(&contact->m_fixtureA->m_proxies[contact->m_indexA],
                                &contact->m_fixtureB->m_proxies[contact->m_indexB]));
    destroy(this, contact);
}

#endif
