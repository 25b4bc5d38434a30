#pragma once

#include "platform/base/config.h"

#include <vector>

struct CJTHDDInfo {
    static constexpr int NoDisk = -17;

    int hddNo = 0;
    int status = 0;
    bool present = false;

    bool isPresent() const { return status != NoDisk && present; }
};

struct CJTHDDCfg : ConfigRecord<CJTHDDCfg> {
    std::vector<CJTHDDInfo> disks;
};
