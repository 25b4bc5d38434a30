#include "dialogs/linetoolbar.h"

#include "page/texts.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QPainter>
#include <QPushButton>
#include <QStyle>
#include <QTextDocument>

namespace {

// Leaves the buttons their room.
class NameLabel : public QLabel {
public:
    using QLabel::QLabel;

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        const QString shown = fontMetrics().elidedText(text(), Qt::ElideRight, width());
        style()->drawItemText(&painter, rect(), Qt::AlignLeft | Qt::AlignVCenter, palette(), isEnabled(), shown,
                              foregroundRole());
    }
};

}

LineToolbar::LineToolbar(QWidget* parent)
    : QWidget(parent)
    , label_(new NameLabel(this))
    , edit_(new QPushButton(this))
    , delete_(new QPushButton(this))
{
    setObjectName("linetoolbar");
    setAttribute(Qt::WA_StyledBackground);
    setFixedHeight(31);
    label_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    edit_->setIcon(QIcon(":res/default/image/icons/dev/table/edit_normal.png"));
    delete_->setIcon(QIcon(":res/default/image/icons/dev/title/del_normal.png"));
    setToolTipKey(edit_, "K4513_Set");
    setToolTipKey(delete_, "K0008_Delete");

    auto* line = new QHBoxLayout(this);
    line->setContentsMargins(5, 2, 5, 2);
    line->addWidget(label_, 1);
    for (QPushButton* button : {edit_, delete_}) {
        button->setFixedSize(24, 24);
        button->setIconSize({16, 16});
        button->setAutoDefault(false);
        line->addWidget(button);
    }
    setButtonsVisible(false);
    connect(edit_, &QPushButton::clicked, this, [this] { Q_EMIT signalClickEdit(row); });
    connect(delete_, &QPushButton::clicked, this, [this] { Q_EMIT signalClickDel(row); });
}

void LineToolbar::setText(const QString& text)
{
    label_->setText(text);
    label_->setToolTip(Qt::convertFromPlainText(text));
}

void LineToolbar::setButtonsVisible(bool visible)
{
    edit_->setVisible(visible);
    delete_->setVisible(visible);
}

void LineToolbar::setSelected(bool selected)
{
    if (property("select").toBool() == selected)
        return;
    setProperty("select", selected);
    style()->unpolish(this);
    style()->polish(this);
}
