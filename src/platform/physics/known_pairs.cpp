#include "platform/physics/known_pairs.h"

#include <box2d/box2d.h>
#include <dlfcn.h>

#include <algorithm>
#include <tuple>
#include <unordered_set>
#include <vector>

#include "platform/physics/world.h"

namespace {

int looks = 0;  // at contacts, in the present step

}  // namespace

void platform::beginStep() { looks = 0; }

// Two functions of the library, which make contacts and destroy them, are replaced by these.
//
// Box2D looks up every pair of pieces that come near each other among all contacts of one body, also those that are
// refused afterwards: in a heap of wheels that takes ten times as long as all the rest. Here it sees only pairs that are
// new and wanted.
//
// It also finds them in an order that depends on what was in the world before, and whoever pushes first wins. In the
// order in which their bodies were made, a machine does the same in every run.
//
// And fast bodies stop at what they would pass through. For each of them Box2D looks at all contacts once more, which
// takes seconds where gears and pots lie on one spot: after so many looks the rest of them go their whole way.
//
// They lean on how the library is built, so they serve one version of it (cmake/libraries.cmake).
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

bool isOlder(const b2FixtureProxy* a, const b2FixtureProxy* b) {
    auto age = [](const b2FixtureProxy* piece) {
        const std::uint64_t body = platform::Body::State::of(piece->fixture->GetBody())->number;
        return std::tuple(body, piece->fixture->GetUserData().pointer, piece->childIndex);
    };
    return age(a) < age(b);
}

}  // namespace

void b2ContactManager::FindNewContacts() {
    struct {
        b2ContactFilter* filter;
        std::vector<Proxies> pairs;  // the older piece first
        void AddPair(void* first, void* second) {
            const auto *a = static_cast<b2FixtureProxy*>(first), *b = static_cast<b2FixtureProxy*>(second);
            if (a->fixture->GetBody() == b->fixture->GetBody() || pairsInContact.contains(pairOf(a, b))) return;
            if (!b->fixture->GetBody()->ShouldCollide(a->fixture->GetBody())) return;
            if (filter && !filter->ShouldCollide(a->fixture, b->fixture)) return;
            pairs.push_back(isOlder(a, b) ? Proxies(a, b) : Proxies(b, a));
        }
    } found{m_contactFilter, {}};
    m_broadPhase.UpdatePairs(&found);
    std::sort(found.pairs.begin(), found.pairs.end(), [](const Proxies& one, const Proxies& other) {
        return one.first == other.first ? isOlder(one.second, other.second) : isOlder(one.first, other.first);
    });
    found.pairs.erase(std::unique(found.pairs.begin(), found.pairs.end()), found.pairs.end());
    for (auto [a, b] : found.pairs) {
        // The library would look for the pair among all contacts of the second body: it sees none of them meanwhile.
        b2ContactEdge*& contacts = b->fixture->GetBody()->m_contactList;
        b2ContactEdge* const known = std::exchange(contacts, nullptr);
        AddPair(const_cast<b2FixtureProxy*>(a), const_cast<b2FixtureProxy*>(b));
        if (!contacts) {
            contacts = known;
            continue;
        }
        pairsInContact.insert(pairOf(a, b));
        contacts->next = known;
        if (known) known->prev = contacts;
    }
    constexpr int mostLooks = 50000;  // five times as many as a machine of 3000 parts takes
    looks += m_contactCount;
    if (looks < mostLooks) return;
    for (b2Contact* each = m_contactList; each; each = each->GetNext()) each->SetEnabled(false);
}

void b2ContactManager::Destroy(b2Contact* contact) {
    static const auto destroy = reinterpret_cast<void (*)(b2ContactManager*, b2Contact*)>(
        dlsym(RTLD_NEXT, "_ZN16b2ContactManager7DestroyEP9b2Contact"));
    pairsInContact.erase(pairOf(&contact->m_fixtureA->m_proxies[contact->m_indexA],
                                &contact->m_fixtureB->m_proxies[contact->m_indexB]));
    destroy(this, contact);
}

#endif
