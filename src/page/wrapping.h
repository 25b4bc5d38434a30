#pragma once

#include <QPointer>

#include <functional>
#include <vector>

class QWidget;

// When a form is too wide for the view that it lies in, because of long texts, a large font or a small window, its
// labels wrap, and then its columns and fields get narrower. In a wider view they become again what they were.
class Wrapping {
public:
    explicit Wrapping(QWidget* form)
        : form_(form)
    {
    }

    // What the form scrolls in, or null. Dialogs lie in no view, but that of the page behind them.
    QWidget* view() const;
    // Takes one step when there is too little room. The form is to be laid out and fitted again until nothing changes.
    void fitToView();
    // For new texts or a new font.
    void undo() { undoFor(INT_MAX); }

private:
    struct Change {
        QPointer<QObject> object;
        std::function<void()> undo;
    };
    struct Step {
        int neededWidth; // without it
        std::vector<Change> changes;
    };

    int neededWidth() const;
    bool undoFor(int width);
    std::vector<Change> wrapLabels() const;
    std::vector<Change> narrowColumns() const;
    std::vector<Change> narrowFields() const;

    QWidget* form_;
    std::vector<Step> steps_;
};
