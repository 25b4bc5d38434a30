#pragma once

#include "page/bindings.h"
#include "pages/channel/encodingchoices.h"

class LineEditByLimit;
class QCheckBox;
class QComboBox;
class QLabel;
class QStackedWidget;
struct Choice;

// Edits one stream of a channel, which the user chooses among some.
class StreamEditor {
public:
    struct Widgets {
        QComboBox* stream;
        QComboBox* compression;
        QComboBox* profile;
        QCheckBox* video;
        QCheckBox* audio;
        QComboBox* resolution;
        QComboBox* frameRate;
        QComboBox* control;
        QComboBox* quality;
        QLabel* qualityRange;
        QComboBox* rateMode;
        QStackedWidget* rate; // chosen or typed
        QComboBox* bitrate;
        LineEditByLimit* typedBitrate;
        QLabel* typedRange;
        LineEditByLimit* gop;
        QLabel* gopRange;
        QCheckBox* plus;
    };

    StreamEditor() = default;
    StreamEditor(const StreamEditor&) = delete;
    StreamEditor& operator=(const StreamEditor&) = delete;

    // `edited` hears when the choices may have changed with what the user did.
    void setUp(const Widgets& widgets, Bindings<CJTChnCodeCfg>& fields, EncodingChoices& choices,
               const std::function<void()>& edited);

    // The streams of a channel just read.
    void setStreams(const std::vector<Choice>& streams);
    // 0 when the channel has none for this editor.
    int stream() const { return stream_; }

    // Gets the widgets ready for the chosen stream. The bindings then fill them.
    void offer(const CJTChnCodeCfg& channel, bool isNetwork);

private:
    using Get = std::function<QVariant(const CJTChnCodeCfg& channel)>;
    using Set = std::function<void(CJTChnCodeCfg& channel, const QVariant& value)>;

    void bind(Bindings<CJTChnCodeCfg>& fields, QWidget* widget, EncodingChoices::Field field, const Get& get,
              const Set& set);
    // Widgets that share a choice. `choose` makes it, by the channel as it is shown.
    void bindRate(Bindings<CJTChnCodeCfg>& fields, QWidget* widget, const Get& get, const Set& choose);
    void typeBitrate(int bitrate);
    void listBitrate(int quality);
    void offerChoices(const CJTChnCodeCfg& channel);
    void enable(const CJTChnCodeCfg& channel, bool isNetwork);
    int quality(const CJTChnCodeCfg& channel) const;

    Widgets ui_{};
    EncodingChoices* choices_ = nullptr;
    int stream_ = 0;
    bool typesBitrate_ = false;
};
