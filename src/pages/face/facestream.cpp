#include "pages/face/facestream.h"

#include "page/readonlytable.h"
#include "page/texts.h"

#include <QHeaderView>
#include <QSignalBlocker>

namespace {

enum Column { Channel, Name, Video, Picture };

constexpr int MostChannels = 64; // that the masks have room for

struct Status {
    Column column;
    quint64 FaceDetectionStreamState::*ok;
    quint64 FaceDetectionStreamState::*fail;
};
constexpr Status statuses[] = {
    {Video, &FaceDetectionStreamState::videoOk, &FaceDetectionStreamState::videoFail},
    {Picture, &FaceDetectionStreamState::pictureOk, &FaceDetectionStreamState::pictureFail}};

}

FaceStreamSetting::FaceStreamSetting(QWidget* parent)
    : RecordPage({CgiItem::FaceDetectionStream, RecordPlace::WholeDevice}, parent)
{
    QAbstractButton* noRefresh = nullptr;
    setUp(ui_, ui_.labelNote, ui_.pushButton_save, noRefresh);
    enableWhenRead({ui_.tableWidget_streamsetting, ui_.pushButton_save});
    QTableWidget* table = ui_.tableWidget_streamsetting;
    setUpReadOnlyTable(table, {"K0478_Channel", "K3725_ChnName", "K7009_FaceVideoStream", "K7010_PictureStream"});
    table->setAlternatingRowColors(true);
    // The texts change all the time.
    table->horizontalHeader()->setSectionResizeMode(Video, QHeaderView::Interactive);
    table->setColumnWidth(Video, 200);
    connect(table, &QTableWidget::itemChanged, this, &FaceStreamSetting::updateLimit);
}

bool FaceStreamSetting::load()
{
    if (!RecordPage::load()) {
        noteError("K6404_OperationFail");
        return false;
    }
    FaceDetectionStreamState state;
    state_ = cgi().get(CgiItem::FaceDetectionStreamState, -1, state) == DeviceResult::Ok ? state
                                                                                        : FaceDetectionStreamState();
    poller_.start(reading<FaceDetectionStreamState>(this, CgiItem::FaceDetectionStreamState, -1),
                  [this](const auto& answer) {
                      showState(answer.isOk() ? answer.record : FaceDetectionStreamState());
                      return true;
                  });
    return true;
}

void FaceStreamSetting::fill()
{
    const std::vector<QString>& names = deviceContext().deviceInfo.channelNames;
    std::vector<std::vector<TableCell>> rows;
    for (int channel = 0; channel < std::min(record().channelCount, MostChannels); ++channel) {
        const QString* name = elementAt(names, channel);
        rows.push_back({channel + 1, name ? *name : QString(), QString(), QString()});
    }
    {
        const QSignalBlocker quiet(ui_.tableWidget_streamsetting);
        showRows(ui_.tableWidget_streamsetting, rows);
        for (const Status& status : statuses) {
            const quint64 wanted = status.column == Video ? record().videoMask : record().pictureMask;
            const quint64 on = wanted | state_.*status.ok | state_.*status.fail;
            for (int row = 0; row < int(rows.size()); ++row)
                ui_.tableWidget_streamsetting->item(row, status.column)
                    ->setCheckState(testBit(on, row) ? Qt::Checked : Qt::Unchecked);
        }
    }
    showState(state_);
    updateLimit();
}

void FaceStreamSetting::showState(const FaceDetectionStreamState& state)
{
    const QSignalBlocker quiet(ui_.tableWidget_streamsetting);
    ui_.label_userratevalue->setText(QString("%1%").arg(double(state.useRatio)));
    for (const Status& status : statuses) {
        for (int row = 0; row < ui_.tableWidget_streamsetting->rowCount(); ++row)
            setTextKey(ui_.tableWidget_streamsetting->item(row, status.column),
                       testBit(state.*status.ok, row)         ? "K2354_Success"
                           : testBit(state.*status.fail, row) ? "K2356_Fail"
                                                              : "");
    }
}

// All pictures together take one stream, so further ones are free.
void FaceStreamSetting::updateLimit()
{
    const QSignalBlocker quiet(ui_.tableWidget_streamsetting);
    const quint64 videos = chosen(Video);
    const bool hasPictures = chosen(Picture) != 0;
    const bool isFull = int(qPopulationCount(videos)) + hasPictures >= record().maxStreams;
    for (int row = 0; row < ui_.tableWidget_streamsetting->rowCount(); ++row) {
        const auto setUsable = [&](Column column, bool usable) {
            ui_.tableWidget_streamsetting->item(row, column)
                ->setFlags(usable ? Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsUserCheckable
                                  : Qt::NoItemFlags);
        };
        setUsable(Video, !isFull || testBit(videos, row));
        setUsable(Picture, !isFull || hasPictures);
    }
    ui_.tableWidget_streamsetting->viewport()->update();
}

quint64 FaceStreamSetting::chosen(int column) const
{
    quint64 mask = 0;
    for (int row = 0; row < ui_.tableWidget_streamsetting->rowCount(); ++row)
        setBit(mask, row, ui_.tableWidget_streamsetting->item(row, column)->checkState() == Qt::Checked);
    return mask;
}

bool FaceStreamSetting::check(FaceDetectionStream& edited)
{
    edited.videoMask = chosen(Video);
    edited.pictureMask = chosen(Picture);
    return true;
}

// How much the device can do is not for the page to say.
int FaceStreamSetting::writeRecord(int channel, FaceDetectionStream& streams)
{
    FaceDetectionStream choice;
    choice.videoMask = streams.videoMask;
    choice.pictureMask = streams.pictureMask;
    return RecordPage::writeRecord(channel, choice);
}
