/*
 * Builds lists of choices from numbers, cut off at a fixed length.
 */
#include "page/numberchoices.h"

constexpr int MostChoices = 1000; // whatever a device says

std::vector<Choice> numberChoices(const Range& range)
{
    std::vector<Choice> choices;
    // In 64 bits the counter can step past INT_MAX, where an int would overflow. A minimum above
    // the maximum gives no choices.
    for (qint64 number = range.min; number <= range.max && choices.size() < MostChoices; ++number)
        choices.push_back({QString::number(number), int(number)});
    return choices;
}

std::vector<Choice> countedChoices(int count)
{
    std::vector<Choice> choices;
    // A count of zero or less gives an empty list.
    for (int index = 0; index < std::min(count, MostChoices); ++index)
        choices.push_back({QString::number(index + 1), index});
    return choices;
}
