#include "pages/system/tourgroups.h"

#include <iterator>

namespace {

struct SplitMode {
    int mode;
    const char* text;
};

// In the order in which groups are listed.
const std::vector<SplitMode> splitModes = {
    {SingleView, "{K6373_SingleViewFullScreen}"},
    {1, "{K6358_Two} {K6360_View}"},
    {2, "{K6379_4Views}"},
    {13, "{K6380_5Views}"},
    {7, "{K6381_6Views}"},
    {3, "{K6382_8Views}"},
    {4, "{K6383_9Views}"},
    {14, "{K6560_10Views}"},
    {8, "{K6359_Twelve} {K6360_View}"},
    {9, "{K6384_13Views}"},
    {5, "{K6385_16Views}"},
    {10, "{K6386_20Views}"},
    {11, "{K6387_25Views}"},
    {17, "{K6605_32Views}"},
    {12, "{K6388_36Views}"},
    {15, "{K6388_36Views}"},
    {16, "{K6497_64Views}"},
    {6, "{K6254_ViewPIP}"},
};

int modeOrder(int mode)
{
    const SplitMode* found = findBy(splitModes, &SplitMode::mode, mode);
    return found ? int(found - splitModes.data()) : -1;
}

}

QString splitModeText(int mode)
{
    const SplitMode* found = findBy(splitModes, &SplitMode::mode, mode);
    return found ? found->text : "";
}

QString groupText(const CJTChannelGroup& group)
{
    QStringList numbers;
    for (const int channel : group.channels) {
        const bool isKey = group.mode != SingleView && channel == group.keyChannel;
        numbers << (isKey ? "*" : "") + QString::number(channel + qint64(1));
    }
    return numbers.join(',');
}

QString groupTextWithMode(const CJTChannelGroup& group)
{
    return group.channels.empty() ? QString() : splitModeText(group.mode) + "_{K0478_Channel}:" + groupText(group);
}

QString splitsText(const std::vector<CJTSplitInfo>& splits)
{
    QString text;
    for (const CJTSplitInfo& split : splits) {
        text += splitModeText(split.mode) + (split.groups.empty() ? ":{K6362_All}\n" : ":{K6363_Include}\n");
        for (const CJTChannelGroup& group : split.groups)
            text += "{K0478_Channel}:" + groupText(group) + "\n";
        text += "\n";
    }
    return text;
}

const CJTChannelGroup* currentGroup(const CJTSplitInfo& split)
{
    const CJTChannelGroup* current = findBy(split.groups, &CJTChannelGroup::id, split.currentGroup);
    return current || split.groups.empty() ? current : &split.groups.front();
}

std::vector<Choice> viewChoices(const CJTSplitInfo& split, int channelCount)
{
    std::vector<Choice> choices;
    if (split.mode == SingleView) {
        for (int channel = 0; channel < channelCount; ++channel)
            choices.push_back({QString::number(channel + 1), channel});
    } else {
        for (const CJTChannelGroup& group : split.groups)
            choices.push_back({groupText(group), group.id});
    }
    return choices;
}

void addToTour(std::vector<CJTChannelGroup>& tour, const CJTSplitInfo& split, int choice)
{
    CJTChannelGroup added;
    if (split.mode == SingleView) {
        added.keyChannel = choice;
        added.channels = {choice};
    } else if (const CJTChannelGroup* group = findBy(split.groups, &CJTChannelGroup::id, choice)) {
        added = *group;
    } else {
        return;
    }
    added.id = 1;
    while (findBy(tour, &CJTChannelGroup::id, added.id))
        ++added.id;
    tour.push_back(added);
}

std::vector<CJTChannelGroup> inModeOrder(const std::vector<CJTChannelGroup>& groups)
{
    std::vector<CJTChannelGroup> sorted;
    std::copy_if(groups.begin(), groups.end(), std::back_inserter(sorted),
                 [](const CJTChannelGroup& group) { return !group.channels.empty(); });
    std::stable_sort(sorted.begin(), sorted.end(), [](const CJTChannelGroup& a, const CJTChannelGroup& b) {
        return modeOrder(a.mode) < modeOrder(b.mode);
    });
    return sorted;
}
