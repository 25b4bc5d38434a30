/*
 * Lays out a picture area of 125 by 150 above a check box and a line of text, and passes on the
 * user's clicks on the box. The box starts hidden; select() shows or hides it and leaves its state
 * as it is.
 */
#include "platform/kit/picturewidget.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>
#include <QStyle>
#include <QTextDocument>

namespace {

constexpr QSize PictureSize(125, 150);

} // namespace

pictureWidget::pictureWidget(QWidget* parent)
    : QWidget(parent)
    , picture_(new QLabel(this))
    , info_(new QLabel(this))
    , box_(new QCheckBox(this))
{
    picture_->setFixedSize(PictureSize);
    picture_->setAlignment(Qt::AlignCenter);
    info_->setTextFormat(Qt::PlainText);
    box_->hide();
    // Unlike toggled, clicked isn't sent by setChecked(), so the program can set the box without
    // ticked() going out.
    connect(box_, &QCheckBox::clicked, this, &pictureWidget::ticked);

    auto* grid = new QGridLayout(this);
    grid->setContentsMargins(5, 5, 5, 5);
    grid->addWidget(picture_, 0, 0, 1, 2);
    grid->addWidget(box_, 1, 0);
    grid->addWidget(info_, 1, 1);
    grid->setColumnStretch(1, 1);
}

void pictureWidget::setPixmap(const QPixmap& picture)
{
    const bool fits = picture.width() <= PictureSize.width() && picture.height() <= PictureSize.height();
    picture_->setPixmap(fits ? picture : picture.scaled(PictureSize, Qt::KeepAspectRatio, Qt::SmoothTransformation));
}

void pictureWidget::setInfo(const QString& text)
{
    ensurePolished();
    // The width of the box is set aside even while it is hidden, so the text needn't be cut anew
    // when select() shows it.
    const int room = PictureSize.width() - style()->pixelMetric(QStyle::PM_IndicatorWidth) - layout()->spacing();
    info_->setText(info_->fontMetrics().elidedText(text, Qt::ElideRight, room));
    setToolTip(Qt::convertFromPlainText(text));
    box_->setAccessibleName(text);
}

void pictureWidget::select(bool on)
{
    box_->setVisible(on);
}

void pictureWidget::setChecked(bool checked)
{
    box_->setChecked(checked);
}

Qt::CheckState pictureWidget::getcheckboxstate() const
{
    return box_->checkState();
}
