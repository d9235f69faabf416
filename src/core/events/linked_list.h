#pragma once

#include "core/events/event_bus_exception.h"

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <memory>
#include <span>

// Lists whose nodes stay where they are while others come and go, so that a walk may remember its next node.
namespace core {

template<class T> class LinkedListNode {
public:
    explicit LinkedListNode(T value = T()) : Value(std::move(value)) {}

    // None at the ends of the list, and while the node is in none.
    LinkedListNode* Next() const { return next; }
    LinkedListNode* Previous() const { return previous; }

    T Value;

private:
    template<class> friend class PooledLinkedList;
    LinkedListNode *next = nullptr, *previous = nullptr, *nextSpare = nullptr;
};

// Walks the values from one node on.
template<class T> struct LinkedListIterator {
    using value_type = T;
    using difference_type = std::ptrdiff_t;

    LinkedListNode<T>* node = nullptr;

    const T& operator*() const { return node->Value; }
    LinkedListIterator& operator++() { return node = node->Next(), *this; }
    LinkedListIterator operator++(int) { return {std::exchange(node, node->Next())}; }
    bool operator==(const LinkedListIterator&) const = default;
};

// A doubly linked list that keeps the nodes it unlinks and uses them again, the oldest first.
template<class T> class PooledLinkedList {
public:
    using Node = LinkedListNode<T>;

    struct Enumerator : LinkedListIterator<T> {
        explicit Enumerator(const PooledLinkedList* list) {
            if (!list) throw EventBusException("Linked list is invalid.");
            this->node = list->first;
        }
    };

    PooledLinkedList() = default;
    PooledLinkedList(const PooledLinkedList&) = delete;
    PooledLinkedList& operator=(const PooledLinkedList&) = delete;
    ~PooledLinkedList() {
        Clear();
        ClearCachedNodes();
    }

    int Count() const { return count; }
    int CachedNodeCount() const { return spareCount; }
    Node* First() const { return first; }
    Node* Last() const { return last; }
    LinkedListIterator<T> begin() const { return Enumerator(this); }
    LinkedListIterator<T> end() const { return {}; }

    Node* AddFirst(T value) { return link(acquire(std::move(value)), first); }
    Node* AddLast(T value) { return link(acquire(std::move(value)), nullptr); }
    Node* AddBefore(Node* node, T value) { return link(acquire(std::move(value)), node); }
    Node* AddAfter(Node* node, T value) { return link(acquire(std::move(value)), node->next); }

    // The same with a node that the caller has made.
    void AddFirst(std::unique_ptr<Node> newNode) { link(newNode.release(), first); }
    void AddLast(std::unique_ptr<Node> newNode) { link(newNode.release(), nullptr); }
    void AddBefore(Node* node, std::unique_ptr<Node> newNode) { link(newNode.release(), node); }
    void AddAfter(Node* node, std::unique_ptr<Node> newNode) { link(newNode.release(), node->next); }

    Node* Find(const T& value) const { return std::ranges::find(*this, value).node; }
    Node* FindLast(const T& value) const {
        Node* node = last;
        while (node && node->Value != value) node = node->previous;
        return node;
    }
    bool Contains(const T& value) const { return Find(value); }
    void CopyTo(std::span<T> array, std::size_t index) const {
        if (index + std::size_t(count) > array.size()) throw std::out_of_range("the array is too short for the list");
        std::ranges::copy(*this, array.subspan(index).begin());
    }

    // The first equal value; false when there is none.
    bool Remove(const T& value) {
        Node* node = Find(value);
        if (node) Remove(node);
        return node;
    }
    void Remove(Node* node) {
        (node->previous ? node->previous->next : first) = node->next;
        (node->next ? node->next->previous : last) = node->previous;
        --count;
        *node = Node();
        (newestSpare ? newestSpare->nextSpare : oldestSpare) = node;
        newestSpare = node;
        ++spareCount;
    }
    void RemoveFirst() {
        if (!first) throw EventBusException("First is invalid.");
        Remove(first);
    }
    void RemoveLast() {
        if (!last) throw EventBusException("Last is invalid.");
        Remove(last);
    }
    void Clear() {
        while (first) Remove(first);
    }
    void ClearCachedNodes() {
        while (oldestSpare) delete takeSpare();
    }

private:
    Node* takeSpare() {
        Node* node = oldestSpare;
        oldestSpare = std::exchange(node->nextSpare, nullptr);
        if (--spareCount == 0) newestSpare = nullptr;
        return node;
    }

    Node* acquire(T value) {
        Node* node = oldestSpare ? takeSpare() : new Node;
        node->Value = std::move(value);
        return node;
    }

    // Before none is at the end.
    Node* link(Node* node, Node* before) {
        node->next = before;
        node->previous = std::exchange(before ? before->previous : last, node);
        (node->previous ? node->previous->next : first) = node;
        ++count;
        return node;
    }

    Node *first = nullptr, *last = nullptr, *oldestSpare = nullptr, *newestSpare = nullptr;
    int count = 0, spareCount = 0;
};

// The nodes of a list from a first one up to a terminal, which is not among them. A range is never empty: one without
// nodes is invalid, counts 0 and can't be walked.
template<class T> class LinkedListRange {
public:
    using Node = LinkedListNode<T>;

    LinkedListRange() = default;
    LinkedListRange(Node* first, Node* terminal) : first(first), terminal(terminal) { demandValid(); }

    bool IsValid() const { return first && terminal && first != terminal; }
    Node* First() const { return first; }
    Node* Terminal() const { return terminal; }
    // The node that follows one of the range's; none after its last.
    Node* After(const Node* node) const { return node->Next() == terminal ? nullptr : node->Next(); }

    int Count() const {
        int count = 0;
        for (const Node* node = first; node; node = After(node)) ++count;
        return count;
    }
    Node* Find(const T& value) const {
        Node* node = first;
        while (node && node->Value != value) node = After(node);
        return node;
    }
    bool Contains(const T& value) const { return Find(value); }

    LinkedListIterator<T> begin() const { return demandValid(), LinkedListIterator<T>{first}; }
    LinkedListIterator<T> end() const { return {terminal}; }

private:
    void demandValid() const {
        if (!IsValid()) throw EventBusException("Range is invalid.");
    }

    Node *first = nullptr, *terminal = nullptr;
};

}
