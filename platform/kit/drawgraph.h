#pragma once

#include "platform/base/cells.h"
#include "platform/base/values.h"

#include <QPointer>
#include <QWidget>

#include <array>
#include <memory>
#include <vector>

namespace DARED {

class Figure;
class PathFigure;

// Shows figures over a picture and lets the user edit them. All places are in units of the picture,
// 0 to 8192 on both axes. What the user doesn't touch is handed back as it was given.
// On the keyboard, the space bar takes hold of the next figure or corner, or turns a cell; arrow keys move, with Shift
// faster; Insert draws, Enter ends a drawing, Delete removes a cover.
class DrawGraph : public QWidget {
    Q_OBJECT

public:
    explicit DrawGraph(QWidget* parent = nullptr);
    ~DrawGraph() override;

    // Line directions: 0 both ways, 1 from side A to side B, 2 from B to A.
    // Lines and polygons without extent are drawn by the user, point by point.
    void DrawLine(QPoint start, QPoint end, int label, int direction);
    void DrawPolygon(const std::vector<QPoint>& points, int label);
    void DrawMultiLine(const std::vector<QPoint>& points, int value, int label, int direction);
    std::vector<QPoint> GetPoints() const;
    void ShowLine(bool on);

    void DrawMotion(int rows, int columns, const MotionCells& cells);
    MotionCells GetMotion() const;

    void DrawCover(const std::vector<CJTPosition>& covers, int maxCovers);
    std::vector<CJTPosition> GetCover() const;
    void DeleteSelectCover();
    void DeleteAllCover();

    // A box of fixed size can be moved, but not resized or drawn.
    void DrawRect(const CJTPosition& rect, const QString& label, bool fixedSize);
    CJTPosition GetRect() const;
    void ShowRect(bool on);

    void DrawTime(QPoint topLeft);
    QPoint GetTimePosition() const;
    void ShowTime(bool on);

    void DrawCharacter(const QString& text, QPoint topLeft);
    QPoint GetCharacterPosition() const;
    void ShowCharacter(bool on);

    void Clear();

    // The page's slot slotLButtonUp(), if it has one, is called when the mouse or an arrow key is released.
    void SetSlotObj(QObject* page) { page_ = page; }

protected:
    void paintEvent(QPaintEvent*) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

private:
    // From the lowest to the topmost.
    enum Layer { Motion, Covers, Path, Box, Character, Time, LayerCount };
    struct Slot {
        std::unique_ptr<Figure> figure;
        bool shown = true;
    };

    void set(Layer layer, std::unique_ptr<Figure> figure);
    void setPath(std::unique_ptr<PathFigure> path);
    void show(Layer layer, bool on);
    std::vector<QPoint> points(Layer layer) const;
    // By Tab, the user comes here only for something to edit.
    void updateFocusPolicy();
    Figure* figureAt(QPoint at) const;
    bool holdNext();
    bool add();
    bool edit(const QKeyEvent& event);
    QPoint toPicture(QPoint pixel) const;
    int reach() const;
    void reportEdit();

    std::array<Slot, LayerCount> layers_;
    Figure* selected_ = nullptr;
    bool dragging_ = false;
    bool byKeys_ = false;
    bool keyEdited_ = false;
    int part_ = -1; // of the selected figure, when it was taken hold of by key
    QPoint mouse_;
    QPointer<QObject> page_;
};

} // namespace DARED
