#pragma once

#include <QWidget>

#include <vector>

// How far apart the marks of an axis stand that has to reach a count.
int markDistance(int highest);

// Counts as a line over their names. All texts are keys.
class CountChart : public QWidget {
    Q_OBJECT

public:
    using QWidget::QWidget;

    void show(const std::vector<int>& counts, const std::vector<QString>& names, const QString& countTitle,
              const QString& nameTitle);
    using QWidget::show;

protected:
    void changeEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    std::vector<int> counts_;
    std::vector<QString> names_;
    QString countTitle_;
    QString nameTitle_;
};
