#pragma once

class QAbstractItemView;

// What the user reads in a list of search results while it is empty.
enum class EmptyList {
    NotSearched,
    NothingFound,
};
void sayWhenEmpty(QAbstractItemView* list, EmptyList why);
