#include "simulation/spatial/path_finder.h"

#include <algorithm>

#include "foundation/core/errors.h"
#include "foundation/math/fixed_math.h"

namespace grindle {

void PathNodeHeap::Insert(PathNode& node, int costEstimate) {
    entries_.emplace_back();
    SiftUp({costEstimate, &node}, entries_.size() - 1);
}

PathNode& PathNodeHeap::Pop() {
    PathNode& first = *entries_.front().node;
    const Entry last = entries_.back();
    entries_.pop_back();
    if (!entries_.empty()) SiftDown(last, 0);
    return first;
}

void PathNodeHeap::Update(PathNode& node, int costEstimate) {
    const Entry entry{costEstimate, &node};
    SiftUp(entry, node.heapIndex);
    SiftDown(entry, node.heapIndex);
}

void PathNodeHeap::Place(const Entry& entry, size_t index) {
    entries_[index] = entry;
    entry.node->heapIndex = index;
}

void PathNodeHeap::SiftUp(const Entry& entry, size_t index) {
    while (index > 0) {
        const size_t parent = (index - 1) / 2;
        if (entry.costEstimate >= entries_[parent].costEstimate) break;
        Place(entries_[parent], index);
        index = parent;
    }
    Place(entry, index);
}

void PathNodeHeap::SiftDown(const Entry& entry, size_t index) {
    for (;;) {
        size_t child = 2 * index + 1;
        if (child >= entries_.size()) break;
        const size_t right = child + 1;
        if (right < entries_.size() &&
            entries_[right].costEstimate < entries_[child].costEstimate) {
            child = right;
        }
        if (entries_[child].costEstimate >= entry.costEstimate) break;
        Place(entries_[child], index);
        index = child;
    }
    Place(entry, index);
}

QZPathFinder::QZPathFinder(int width, int height) : width_(width), height_(height) {
    if (width < 3 || height < 3) throw Error("Map size too small.");
    nodes_.resize(static_cast<size_t>(width) * static_cast<size_t>(height));
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            At(x, y).x = x;
            At(x, y).y = y;
        }
    }
    for (int i = 0; i < std::max(width, height); ++i) {
        for (int j = 0; j <= i; ++j) {
            const int square = i * i + j * j;
            const FixedNumber distance = FixedMath::Sqrt(FixedNumber::FromInt(square));
            distances_.push_back((distance * 100).IntValue());
        }
    }
}

int QZPathFinder::GetDistance(int x, int y) const {
    const auto [shorter, longer] = std::minmax({std::abs(x), std::abs(y)});
    return distances_[static_cast<size_t>(longer * (longer + 1) / 2 + shorter)];
}

void QZPathFinder::Begin(int startX, int startY, int goalX, int goalY, int goalRange) {
    ++search_;
    visitedCount_ = 0;
    open_.Clear();
    goal_ = &At(std::clamp(goalX, 0, width_ - 1), std::clamp(goalY, 0, height_ - 1));
    goalRange_ = goalRange;

    PathNode& start = At(std::clamp(startX, 0, width_ - 1), std::clamp(startY, 0, height_ - 1));
    Reset(start, 0);
    start.startToHereCost = 0;
    start.origin = nullptr;
    start.pathIndex = 0;
    open_.Insert(start, start.distanceToGoal);
}

bool QZPathFinder::IsGoal(const PathNode& node) const {
    if (goalRange_ == 0) return &node == goal_;
    const int x = node.x - goal_->x;
    const int y = node.y - goal_->y;
    return x * x + y * y <= goalRange_ * goalRange_;
}

void QZPathFinder::Reset(PathNode& node, int cost) {
    node.search = search_;
    node.cost = cost;
    node.state = cost == NOT_PASSABLE_COST ? PathNode::State::Closed : PathNode::State::Unvisited;
    node.distanceToGoal = GetDistance(goal_->x - node.x, goal_->y - node.y) - goalRange_;
}

int QZPathFinder::FindNeighbours(const PathNode& node) {
    // The order of the neighbours decides between ways of the same cost.
    constexpr struct {
        int x, y;
    } kSteps[] = {{-1, 0}, {-1, -1}, {-1, 1}, {0, -1}, {0, 1}, {1, 0}, {1, -1}, {1, 1}};
    int count = 0;
    for (const auto& step : kSteps) {
        const int x = node.x + step.x;
        const int y = node.y + step.y;
        if (x >= 0 && x < width_ && y >= 0 && y < height_) neighbours_[count++] = &At(x, y);
    }
    return count;
}

}  // namespace grindle
