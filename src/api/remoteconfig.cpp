#include "api/remoteconfig.h"

remoteConfigWidget::remoteConfigWidget(QWidget* parent)
    : QWidget(parent)
{
}

remoteConfigWidget::~remoteConfigWidget() = default;
