#pragma once

#include <QtGlobal>

#include <array>

inline namespace brindle {

// The cells of a detection grid by row and column; a grid uses the first of each.
struct MotionCells {
    static constexpr int Most = 32;

    std::array<std::array<quint8, Most>, Most> values{};
};

inline bool operator==(const MotionCells& a, const MotionCells& b) { return a.values == b.values; }

}
