#pragma once

#include "platform/base/cells.h"

#include <algorithm>

struct CJTAlarmRegionCfg {
    int rows = 0;
    int columns = 0;
    MotionCells cells;

    bool contains(int row, int column) const
    {
        return row >= 0 && row < std::min(rows, MotionCells::Most) && column >= 0
            && column < std::min(columns, MotionCells::Most);
    }
    quint8 GetRegionValue(int row, int column) const { return contains(row, column) ? cells.values[row][column] : 0; }
    void SetRegionValue(int row, int column, quint8 value)
    {
        if (contains(row, column))
            cells.values[row][column] = value;
    }
    void ResetValue(bool on)
    {
        for (auto& row : cells.values)
            row.fill(on);
    }
};
