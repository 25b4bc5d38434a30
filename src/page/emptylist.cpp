#include "page/emptylist.h"

#include "page/texts.h"

#include <QAbstractItemView>
#include <QEvent>
#include <QLabel>

namespace {

// Lies over the rows' place, and beside what scrolls there.
class EmptyText : public QLabel {
public:
    explicit EmptyText(QAbstractItemView* list)
        : QLabel(list)
        , list_(list)
    {
        setObjectName("emptyText");
        setTextFormat(Qt::PlainText);
        setAlignment(Qt::AlignCenter);
        setWordWrap(true);
        setAttribute(Qt::WA_TransparentForMouseEvents);
        setGeometry(list->viewport()->geometry());
        list->viewport()->installEventFilter(this);
        // The last change may be the model's end, when the list is no longer one.
        const QAbstractItemModel* model = list->model();
        const auto update = [this, model] { setVisible(model->rowCount() == 0); };
        connect(model, &QAbstractItemModel::rowsInserted, this, update);
        connect(model, &QAbstractItemModel::rowsRemoved, this, update);
        connect(model, &QAbstractItemModel::modelReset, this, update);
        update();
    }

    bool eventFilter(QObject*, QEvent* event) override
    {
        if (event->type() == QEvent::Resize || event->type() == QEvent::Move)
            setGeometry(list_->viewport()->geometry());
        return false;
    }

private:
    QAbstractItemView* list_;
};

}

void sayWhenEmpty(QAbstractItemView* list, EmptyList why)
{
    auto* text = list->findChild<QLabel*>("emptyText");
    if (!text)
        text = new EmptyText(list);
    setTextKey(text, why == EmptyList::NotSearched ? "{K3916_Search} ..." : "K0622_NoData");
}
