#include "pages/channel/channelmode.h"

#include "page/readonlytable.h"
#include "page/resolutions.h"
#include "pages/channel/ticks.h"

#include <numeric>

namespace {

constexpr int NumberWidth = 80;
constexpr int GapWidth = 24;

// These modes name some resolutions in their own way.
QString nameOf(int resolution)
{
    switch (resolution) {
    case 25: return "4X3_5M";
    case 30: return "4M(NRT)";
    case 31: return "4M(RT)";
    default: return resolutionCodeName(resolution);
    }
}

qint64 sum(const std::vector<CJTChnModeCfg::Count>& counts)
{
    return std::accumulate(counts.begin(), counts.end(), qint64(0),
                           [](qint64 total, const CJTChnModeCfg::Count& each) { return total + each.count; });
}

}

ChannelMode::ChannelMode(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetChnModeCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    onTick(ui_.tableWidgetLocal, [this](int row, int, bool on) {
        if (on)
            chosen_ = record().modes[std::size_t(row)].modeId;
        showTicks();
    });
    connect(ui_.tableWidgetLocal, &QTableWidget::currentCellChanged, this, &ChannelMode::showSums);
}

void ChannelMode::fill()
{
    chosen_ = record().currentMode;
    showColumns();
    const int network = int(record().localResolutions.size()) + 2;
    ui_.tableWidgetLocal->setRowCount(0);
    ui_.tableWidgetLocal->setRowCount(int(record().modes.size()));
    for (int row = 0; row < ui_.tableWidgetLocal->rowCount(); ++row) {
        const CJTChnModeCfg::Mode& mode = record().modes[std::size_t(row)];
        showCounts(mode.localCounts, row, record().localResolutions, 1);
        showCounts(mode.networkCounts, row, record().networkResolutions, network);
    }
    showTicks();
}

// The number, the local resolutions, a gap, the network resolutions.
void ChannelMode::showColumns()
{
    std::vector<QString> titles = {"K3526_SerialNumber"};
    for (const int resolution : record().localResolutions)
        titles.push_back(nameOf(resolution));
    const int gap = int(titles.size());
    titles.push_back({});
    for (const int resolution : record().networkResolutions)
        titles.push_back(nameOf(resolution));
    setUpReadOnlyTable(ui_.tableWidgetLocal, titles);

    // The columns share the width, and so do the headings above them.
    QHeaderView* header = ui_.tableWidgetLocal->horizontalHeader();
    header->setMinimumSectionSize(GapWidth);
    header->setSectionResizeMode(QHeaderView::Stretch);
    const int numberWidth = std::max(NumberWidth, header->sectionSizeHint(0));
    for (const auto& [column, width] : {std::pair(0, numberWidth), std::pair(gap, GapWidth)}) {
        header->setSectionResizeMode(column, QHeaderView::Fixed);
        header->resizeSection(column, width);
    }
    ui_.row_Kinds->setContentsMargins(numberWidth, 0, 0, 0);
    ui_.row_Kinds->setSpacing(GapWidth);
    ui_.row_Kinds->setStretch(0, int(record().localResolutions.size()));
    ui_.row_Kinds->setStretch(1, int(record().networkResolutions.size()));
}

void ChannelMode::showCounts(const std::vector<CJTChnModeCfg::Count>& counts, int row,
                             const std::vector<int>& resolutions, int firstColumn)
{
    for (const CJTChnModeCfg::Count& each : counts) {
        const auto found = std::find(resolutions.begin(), resolutions.end(), each.resolution);
        if (found == resolutions.end())
            continue;
        auto* cell = new QTableWidgetItem(QString::number(each.count));
        cell->setTextAlignment(Qt::AlignCenter);
        ui_.tableWidgetLocal->setItem(row, firstColumn + int(found - resolutions.begin()), cell);
    }
}

// One mode always stays chosen.
void ChannelMode::showTicks()
{
    QTableWidget* table = ui_.tableWidgetLocal;
    for (int row = 0; row < table->rowCount(); ++row) {
        const bool chosen = record().modes[std::size_t(row)].modeId == chosen_;
        showTick(table, row, 0, chosen);
        const QSignalBlocker quiet(table);
        table->item(row, 0)->setText(QString::number(row + 1));
        if (!chosen)
            continue;
        table->setCurrentCell(row, 0);
        showSums(row);
    }
}

// Of the row that the user looks at, chosen or not.
void ChannelMode::showSums(int row)
{
    const CJTChnModeCfg::Mode* mode = elementAt(record().modes, row);
    if (!mode)
        return;
    setTextKey(ui_.labelplaybackCount, QString::number(sum(mode->playbackCounts)));
    setTextKey(ui_.labelpreviewCount, QString::number(sum(mode->localCounts) + sum(mode->networkCounts)));
}

bool ChannelMode::check(CJTChnModeCfg& edited)
{
    edited.currentMode = chosen_;
    return confirm("", "K6790_SettingRestartTip");
}
