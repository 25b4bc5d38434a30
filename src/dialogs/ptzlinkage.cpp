#include "dialogs/ptzlinkage.h"

#include "dialogs/formparts.h"
#include "page/commonwidget.h"
#include "page/form.h"
#include "platform/kit/buttons.h"
#include "platform/kit/edits.h"

#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QStackedWidget>

namespace {

constexpr int ChannelsOnPage = 32;
constexpr int MostActions = 16;

// By number.
const struct {
    const char* text;
    Range numbers;
} ptzActions[] = {
    {"K6333_Never", {0, 255}},
    {"K4770_Preset", {0, 255}},
    {"K6266_Tour", {0, 4}},
    {"K0824_PTZPattern_Pattern", {1, 1}},
};

}

bool editPtzLinkage(QWidget* parent, CJTAlarmLinkCfg& linkage)
{
    ptzLinkDlg dialog(linkage, deviceContext().deviceInfo.channelCount(), MostActions, parent);
    if (!CommonWidget::runDialog(dialog))
        return false;
    linkage = dialog.linkCfg;
    return true;
}

ptzLinkDlg::ptzLinkDlg(const CJTAlarmLinkCfg& linkage, int channelCount, int actionLimit, QWidget* parent)
    : CustomFrame(parent)
    , linkCfg(linkage)
    , pages_(new QStackedWidget(this))
    , actionLimit_(actionLimit)
{
    for (int channel = 0; channel < channelCount; channel += ChannelsOnPage)
        pages_->addWidget(makePage(channel, std::min(channelCount - channel, ChannelsOnPage)));

    auto* turn = new QHBoxLayout;
    for (const bool next : {false, true}) {
        auto* button = next ? makeWidget<autoFitPushButton>(this, "btn_next", "K4101_PgNext")
                            : makeWidget<autoFitPushButton>(this, "btn_pre", "K4107_PgPrevious");
        button->setAutoDefault(false);
        button->setVisible(pages_->count() > 1);
        connect(button, &QPushButton::clicked, this, [this, next] {
            const int count = pages_->count();
            pages_->setCurrentIndex((pages_->currentIndex() + (next ? 1 : count - 1)) % count);
        });
        turn->addWidget(button);
    }
    turn->addStretch();
    turn->addLayout(makeConfirmRow(this, [this] {
        store();
        accept();
    }));
    auto* column = new QVBoxLayout(this);
    column->addWidget(pages_);
    column->addLayout(turn);
    setWindowTitle("K6211_PTZAct");
    finishForm(this);
    resize(500, 528);
    showLinkage();
}

QWidget* ptzLinkDlg::makePage(int firstChannel, int channelCount)
{
    auto* page = new QWidget(this);
    auto* grid = new QGridLayout(page);
    grid->setVerticalSpacing(3);
    for (int i = 0; i < channelCount; ++i) {
        const int line = 1 + i / 2;
        const int column = i % 2 * 4;
        if (line == 1) {
            const char* const headers[] = {"K0478_Channel", "{K6234_EventType}", "{K6267_Address}"};
            for (int h = 0; h < 3; ++h)
                grid->addWidget(makeWidget<QLabel>(page, {}, headers[h]), 0, column + h);
        }
        const QString number = QString("%1").arg(firstChannel + i + 1, 2, 10, QChar('0'));
        const Row row{makeWidget<QComboBox>(page, "action_" + number),
                      makeWidget<LineEditByLimit>(page, "number_" + number)};
        std::vector<Choice> actions;
        for (const auto& action : ptzActions)
            actions.push_back({action.text, int(actions.size())});
        setChoices(row.action, actions);
        row.action->setCurrentIndex(CJTPTZLink::None);
        connect(row.action, qOverload<int>(&QComboBox::currentIndexChanged), this, [this, row] { actionChanged(row); });
        grid->addWidget(new QLabel(number, page), line, column, Qt::AlignRight);
        grid->addWidget(row.action, line, column + 1);
        grid->addWidget(row.number, line, column + 2);
        rows_.push_back(row);
    }
    grid->setColumnMinimumWidth(3, 6);
    grid->setRowStretch(grid->rowCount(), 1);
    return page;
}

void ptzLinkDlg::showLinkage()
{
    const std::vector<CJTPTZLink>& links = linkCfg.ptzLinks;
    for (std::size_t i = 0; i < links.size(); ++i) {
        const std::size_t channel = namesChannels() && links[i].channelNamed ? std::size_t(links[i].channel) - 1 : i;
        if (channel >= rows_.size())
            continue;
        const Row& row = rows_[channel];
        const int action = links[i].action;
        // Links that are no longer needed still name a channel, which may have another one.
        if (action == CJTPTZLink::None && row.action->currentIndex() != CJTPTZLink::None)
            continue;
        row.action->setCurrentIndex(action > 0 && action < int(std::size(ptzActions)) ? action : CJTPTZLink::None);
        row.number->setText(QString::number(action == CJTPTZLink::Pattern ? 1 : links[i].number));
    }
    // Without any link there is no telling how the device wants them.
    findChild<QPushButton*>("btn_ok")->setEnabled(!links.empty());
    enableRows();
}

void ptzLinkDlg::actionChanged(const Row& row)
{
    const Range& numbers = ptzActions[row.action->currentIndex()].numbers;
    row.number->setRange(numbers.min, numbers.max);
    const QString number = row.number->text();
    row.number->setText(QString::number(numbers.clamp(number.isEmpty() ? 1 : number.toInt())));
    enableRows();
}

void ptzLinkDlg::enableRows()
{
    const auto used =
        std::count_if(rows_.begin(), rows_.end(), [](const Row& row) { return row.action->currentIndex() != 0; });
    const bool isFull = actionLimit_ >= 0 && used >= actionLimit_;
    for (std::size_t channel = 0; channel < rows_.size(); ++channel) {
        const Row& row = rows_[channel];
        const bool hasAction = row.action->currentIndex() != CJTPTZLink::None;
        // Links that don't name their channel can't become more.
        const bool hasPlace = namesChannels() || channel < linkCfg.ptzLinks.size();
        row.action->setEnabled(hasPlace && (hasAction || !isFull));
        row.number->setEnabled(hasAction);
    }
}

// Links that are not needed stay in the list without an action.
void ptzLinkDlg::store()
{
    std::vector<CJTPTZLink>& links = linkCfg.ptzLinks;
    const bool named = namesChannels();
    for (CJTPTZLink& link : links)
        link.action = CJTPTZLink::None;
    std::size_t next = 0;
    for (std::size_t channel = 0; channel < rows_.size(); ++channel) {
        const Row& row = rows_[channel];
        if (row.action->currentIndex() == CJTPTZLink::None)
            continue;
        const std::size_t place = named ? next++ : channel;
        links.resize(std::max(links.size(), place + 1));
        links[place].action = row.action->currentIndex();
        // The number may have been emptied.
        links[place].number = std::max(row.number->text().toInt(), ptzActions[links[place].action].numbers.min);
        links[place].channelNamed = named;
        if (named)
            links[place].channel = int(channel) + 1;
    }
}
