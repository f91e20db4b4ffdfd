#pragma once

#include <climits>
#include <cstdlib>
#include <vector>

namespace grindle {

// One cell of a grid, and the best way to it that the last search found.
struct PathNode {
    int x = 0;
    int y = 0;
    const PathNode* origin = nullptr;  // where the way comes from; null at its start
    int pathIndex = 0;                 // steps from the start
    int startToHereCost = 0;

    enum class State { Unvisited, Open, Closed };
    int search = 0;  // the one that all this belongs to
    State state = State::Unvisited;
    int cost = 0;
    int distanceToGoal = 0;
    size_t heapIndex = 0;
};

// The nodes that a search may go on from, the cheapest first. Which of two equals comes first
// decides paths, so how this heap moves its entries is part of the match protocol.
class PathNodeHeap {
  public:
    bool IsEmpty() const { return entries_.empty(); }
    void Clear() { entries_.clear(); }
    void Insert(PathNode& node, int costEstimate);
    PathNode& Pop();
    void Update(PathNode& node, int costEstimate);

  private:
    struct Entry {
        int costEstimate;
        PathNode* node;
    };
    void Place(const Entry& entry, size_t index);
    void SiftUp(const Entry& entry, size_t index);
    void SiftDown(const Entry& entry, size_t index);

    std::vector<Entry> entries_;
};

// Finds ways across a grid, over and over: a search neither resets nor allocates anything. Steps
// lead to all eight neighbours. The same arguments give the same way on every device; another seed
// may give another one of the same worth, so that bots do not all walk in one track.
class QZPathFinder {
  public:
    static constexpr int NOT_PASSABLE_COST = INT_MAX;

    QZPathFinder(int width, int height);
    QZPathFinder(const QZPathFinder&) = delete;
    QZPathFinder& operator=(const QZPathFinder&) = delete;

    // Returns the node where the search ended, whose origins lead back to the start, or null when
    // there is no way; good until the next search. The start may lie on an impassable cell.
    // Controls are an object with
    //     int GoalRange()                       how near the goal, in cells, a search may end
    //     int GetTileCost(node)                 for entering the cell, or NOT_PASSABLE_COST
    //     int GetPassingCost(from, to)          for the step
    //     bool AcceptEnRouteTile(node)          true ends the search at this cell
    template <class Controls>
    const PathNode* FindPath(int startX, int startY, int goalX, int goalY, int seed,
                             const Controls& controls);

    // How many nodes the last search went on from.
    int VisitedCount() const { return visitedCount_; }
    // The straight-line distance in hundredths of a cell.
    int GetDistance(int x, int y) const;

  private:
    PathNode& At(int x, int y) { return nodes_[static_cast<size_t>(x + y * width_)]; }
    void Begin(int startX, int startY, int goalX, int goalY, int goalRange);
    bool IsGoal(const PathNode& node) const;
    void Reset(PathNode& node, int cost);
    // Fills the list of a node's neighbours and returns their count.
    int FindNeighbours(const PathNode& node);

    const int width_;
    const int height_;
    std::vector<PathNode> nodes_;
    std::vector<int> distances_;  // of (0, 0), (1, 0), (1, 1), (2, 0) and so on

    int search_ = 0;
    int visitedCount_ = 0;
    const PathNode* goal_ = nullptr;
    int goalRange_ = 0;
    PathNodeHeap open_;
    PathNode* neighbours_[8];
};

template <class Controls>
const PathNode* QZPathFinder::FindPath(int startX, int startY, int goalX, int goalY, int seed,
                                       const Controls& controls) {
    Begin(startX, startY, goalX, goalY, controls.GoalRange());
    int rotation = std::abs(seed);
    while (!open_.IsEmpty()) {
        ++visitedCount_;
        PathNode& node = open_.Pop();
        if (IsGoal(node)) return &node;
        node.state = PathNode::State::Closed;
        const int count = FindNeighbours(node);
        int neighbour = ++rotation % count;
        for (int i = 0; i < count; ++i) {
            PathNode& next = *neighbours_[neighbour];
            if (++neighbour == count) neighbour = 0;
            if (next.search != search_) Reset(next, controls.GetTileCost(next));
            if (next.state == PathNode::State::Closed) continue;

            const int cost = node.startToHereCost + next.cost + controls.GetPassingCost(node, next);
            const bool isOpen = next.state == PathNode::State::Open;
            if (isOpen && next.startToHereCost < cost) continue;
            next.startToHereCost = cost;
            next.origin = &node;
            next.pathIndex = node.pathIndex + 1;
            // The distance weighs a hundred times as much as the way so far: searches run straight
            // at the goal, which is quick and looks determined.
            const int estimate = cost + next.distanceToGoal * 100;
            if (isOpen) {
                open_.Update(next, estimate);
            } else if (controls.AcceptEnRouteTile(next)) {
                return &next;
            } else {
                next.state = PathNode::State::Open;
                open_.Insert(next, estimate);
            }
        }
    }
    return nullptr;
}

}  // namespace grindle
