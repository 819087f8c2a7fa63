#pragma once

#include <any>
#include <functional>
#include <string>
#include <vector>

#include "platform/basics/object.h"
#include "scripts/ai/run.h"

// Behaviour trees that are built in code. A node whose work takes time stays where it is and goes on at the next tick.
//
//     auto tree = make<Sequence>(nodes(make<Condition>(isHungry), make<Action>(walkToFood), sleep(500)));
//     TreeWalker walker("monster", monster, tree);
//     walker.tick();  // every frame
namespace scripts::behaviour {

class TreeWalker;

using Work = std::function<Status(TreeWalker&)>;
using LongWork = std::function<Run(TreeWalker&)>;
using Predicate = std::function<bool(TreeWalker&)>;

class Node : public platform::Object {
public:
    Status tick(TreeWalker& walker);
    void start();  // from its beginning at the next tick
    Status lastStatus() const { return last; }
    const Node* parent = nullptr;  // the container to which it was added

protected:
    virtual Run execute(TreeWalker& walker) = 0;

private:
    Run runner;
    Status last = Status::nothing;
};
using NodeRef = platform::Ref<Node>;

// ---- Leaves ----

class Action : public Node {
public:
    explicit Action(Work work);
    explicit Action(LongWork work) : work(std::move(work)) {}

private:
    Run execute(TreeWalker& walker) override;
    LongWork work;
};

class Condition : public Node {
public:
    explicit Condition(Predicate predicate) : predicate(std::move(predicate)) {}

private:
    Run execute(TreeWalker& walker) override;
    Predicate predicate;
};

// What an object is busy with. It begins once and then goes on at every tick, until another state or an action takes
// over. There is one present state for all trees.
struct State {
    std::function<bool(TreeWalker&)> onStart;  // false: it fails at once
    Work onTick;                               // needed; anything but success and failure means that it goes on
    std::function<void(TreeWalker&)> onExit, onDestroy;
};
class StateAction : public Node {
public:
    explicit StateAction(State state);  // throws when it lacks onTick

private:
    Run execute(TreeWalker& walker) override;
    std::shared_ptr<const State> state;
};
void destroy(TreeWalker& walker);  // ends the present state

// ---- Containers ----

// A node, or a function that becomes an Action.
struct Child : NodeRef {
    Child() = default;
    template <class T>
    Child(const platform::Ref<T>& node) : NodeRef(node) {}
    template <class T, class = std::enable_if_t<std::is_invocable_r_v<Status, T, TreeWalker&>>>
    Child(T work) : NodeRef(platform::make<Action>(Work(std::move(work)))) {}
};

class Container : public Node {
public:
    explicit Container(const std::vector<Child>& children = {});
    Container& add(const Child& child);

protected:
    // Until a child has this status; `otherwise` when none had.
    Run runUntil(TreeWalker& walker, Status status, Status otherwise);
    std::vector<NodeRef> children;
};
template <class... Nodes>
std::vector<Child> nodes(Nodes... each) {
    return {Child(std::move(each))...};
}

class Sequence : public Container {  // until one fails
    using Container::Container;
    Run execute(TreeWalker& walker) override { return runUntil(walker, Status::failure, Status::success); }
};
class PrioritySelector : public Container {  // until one succeeds
    using Container::Container;
    Run execute(TreeWalker& walker) override { return runUntil(walker, Status::success, Status::failure); }
};
class RandomSelector : public Container {  // the same, in another order every time
    using Container::Container;
    Run execute(TreeWalker& walker) override;
};

// ---- Decorators: a predicate decides about a child ----

class AbstractDecorator : public Node {
public:
    AbstractDecorator(Predicate predicate, Child child) : predicate(std::move(predicate)), child(std::move(child)) {}

protected:
    Run runChild(TreeWalker& walker, bool mayRun, Status otherwise);
    Predicate predicate;
    NodeRef child;  // without one it succeeds
};
class Decorator : public AbstractDecorator {  // fails when the predicate does not hold
    using AbstractDecorator::AbstractDecorator;
    Run execute(TreeWalker& walker) override;
};
using Filter = Decorator;
class DecoratorContinue : public AbstractDecorator {  // succeeds then
    using AbstractDecorator::AbstractDecorator;
    Run execute(TreeWalker& walker) override;
};

class TimedDecorator : public AbstractDecorator {
public:
    TimedDecorator(Predicate predicate, Child child, double timeout)
        : AbstractDecorator(std::move(predicate), std::move(child)), timeout(timeout) {}

protected:
    Run waitFor(TreeWalker& walker, Status whenLate);
    double timeout;  // ms
};
class Wait : public TimedDecorator {  // for the predicate, then runs the child. Fails when the time is up
    using TimedDecorator::TimedDecorator;
    Run execute(TreeWalker& walker) override { return waitFor(walker, Status::failure); }
};
class WaitContinue : public TimedDecorator {  // succeeds then
    using TimedDecorator::TimedDecorator;
    Run execute(TreeWalker& walker) override { return waitFor(walker, Status::success); }
};
class RepeatUntil : public TimedDecorator {  // runs the child again and again until the predicate holds
    using TimedDecorator::TimedDecorator;
    Run execute(TreeWalker& walker) override;
};

NodeRef sleep(double ms);                                  // then succeeds
NodeRef simpleSequence(Predicate predicate, Child child);  // without a predicate: always

// Leads one object through a tree, a step a tick.
class TreeWalker {
public:
    TreeWalker(std::string name, std::any object, NodeRef logic)
        : name(std::move(name)), object(std::move(object)), logic(std::move(logic)) {}

    const std::string name;
    const std::any object;
    Status tick();  // when the tree has ended, the next one begins anew

    // For work that can be broken off: it asks whether somebody wants that. Asking lowers the flag.
    void sendAbortSignal() { isAborted = true; }
    bool fetchAbortSignal() { return std::exchange(isAborted, false); }

private:
    NodeRef logic;
    bool isAborted = false;
};

}  // namespace scripts::behaviour
