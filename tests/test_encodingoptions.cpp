/*
 * Checks the rules that decide which encoding values go together, on plain structures without a
 * page or device. Each test starts from the same made-up channel, changes something directly or
 * through the choose functions, and looks at what the other values have become. Direct assignments
 * set up a state, even an impossible one, while the choose functions also correct whatever depends
 * on the choice. The later tests do the same with two channels, for copying and for an alarm
 * stream that follows the main stream.
 */
#include "pages/channel/encodingoptions.h"

#include <QtTest>

namespace {

const CJTSize hd{1920, 1080};
const CJTSize fourM{2560, 1440};
const CJTSize d1{704, 576};
const CJTSize cif{352, 288};
const CJTSize vga{640, 480};

// The group is 0 unless given. It matters only in the lists of offered sizes: a test may put
// entry(fourM) into a stream, and its group 1 is still found through the list.
CJTResolutionInfo entry(const CJTSize& size, int group = 0)
{
    CJTResolutionInfo info;
    info.valid = true;
    info.size = size;
    info.group = group;
    return info;
}

// A mask has one bit for each compression, at the position of its number.
constexpr quint32 h264 = 1 << Compression::H264;
constexpr quint32 h265 = 1 << Compression::H265;
// Shifting binds tighter than the bitwise or, so this is two separate bits. H.264 itself stands
// for the main profile and isn't among them.
constexpr quint32 profiles = 1 << Compression::H264Baseline | 1 << Compression::H264High;

// Main and alarm stream 1080P at 25 frames, sub stream D1 and third stream CIF at 10.
CJTChnCodeCfg channel()
{
    CJTChnCodeCfg channel;
    channel.power.fps = 25;
    // 1440P at 25 frames needs 2560 x 1440 x 25 = 92,160,000 pixels a second, more than this,
    // while 1080P needs 51,840,000. So the step to 1440P forces a lower frame rate.
    channel.power.pixelsPerSecond = 80'000'000;
    // Only 1440P is in group 1, so changing to or from it is what calls for a restart.
    channel.mainResolutions = {entry(fourM, 1), entry(hd), entry(d1)};
    // Each row lists what a stream may have beside one size of the main or alarm stream. D1 is
    // missing beside 1440P, which several tests use to make the sub stream give way.
    channel.otherStreamResolutions = {
        {SubStream, hd, {entry(d1), entry(vga), entry(cif)}},
        {SubStream, fourM, {entry(vga, 1), entry(cif)}},
        {SubStream, d1, {entry(cif), entry(d1)}},
        {ThirdStream, hd, {entry(cif)}},
        {ThirdStream, fourM, {entry(cif)}},
        {ThirdStream, d1, {entry(cif)}},
    };
    for (int number : {MainStream, SubStream, ThirdStream, AlarmStream}) {
        const bool isMain = number == MainStream || number == AlarmStream;
        CJTStreamCfg& stream = channel.stream(number);
        stream.exists = true;
        stream.compression = Compression::H264;
        stream.compressionMask = h264 | h265 | profiles | 1 << Compression::Mjpeg;
        stream.compressionEditable = stream.profileOffered = stream.profileEditable = true;
        stream.audioEditable = stream.videoEditable = stream.brcEditable = true;
        stream.profile = 2;
        stream.resolution = entry(isMain ? hd : number == SubStream ? d1 : cif);
        stream.fps = isMain ? 25 : 10;
        stream.gop = 50;
        stream.ability = CJTChnAbility();
        stream.ability->gopRange = {10, 100};
        // These entries tie a compression to a bit rate control: MJPEG ends up constant and H.265
        // variable. H.264 has no entry and stays free.
        stream.ability->encodeCtrl = {{Compression::Mjpeg, 1}, {Compression::H265, 2}};
        // Has to come last, as it also sets the bit rate, which depends on the resolution and
        // frame rate given above.
        chooseQuality(channel, number, 3);
    }
    return channel;
}

QStringList texts(const std::vector<Choice>& choices)
{
    QStringList texts;
    for (const Choice& each : choices)
        texts << each.text;
    return texts;
}

using Change = std::function<void(CJTChnCodeCfg&)>;

}

// The macros must stand at global scope. They let these types be columns of the test tables.
Q_DECLARE_METATYPE(CJTSize)
Q_DECLARE_METATYPE(std::vector<CJTSize>)
Q_DECLARE_METATYPE(Change)

class TestEncodingOptions : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void resolutionsFitBesideMainAndAlarm_data()
    {
        QTest::addColumn<int>("stream");
        QTest::addColumn<CJTSize>("main");
        QTest::addColumn<CJTSize>("alarm");
        QTest::addColumn<std::vector<CJTSize>>("offered");
        // The list has 1440P first, but the result is sorted by area: 405,504, then 2,073,600,
        // then 3,686,400 pixels.
        QTest::newRow("main, by area") << int(MainStream) << hd << hd << std::vector<CJTSize>{d1, hd, fourM};
        QTest::newRow("alarm") << int(AlarmStream) << hd << d1 << std::vector<CJTSize>{d1, hd, fourM};
        QTest::newRow("sub") << int(SubStream) << hd << hd << std::vector<CJTSize>{cif, vga, d1};
        // Beside 1080P there are D1, VGA and CIF, beside 1440P only VGA and CIF. Both streams must
        // be satisfied, so D1 drops out.
        QTest::newRow("in common") << int(SubStream) << hd << fourM << std::vector<CJTSize>{cif, vga};
        // An empty size sets no condition, so main alone decides.
        QTest::newRow("no alarm stream") << int(SubStream) << fourM << CJTSize() << std::vector<CJTSize>{cif, vga};
        // VGA as the main size has no row in the table. Nothing is known to fit, so nothing is
        // offered.
        QTest::newRow("unknown size") << int(SubStream) << vga << hd << std::vector<CJTSize>();
    }
    void resolutionsFitBesideMainAndAlarm()
    {
        QFETCH(CJTSize, main);
        QFETCH(CJTSize, alarm);
        QFETCH(int, stream);
        CJTChnCodeCfg given = channel();
        // Assigned directly, not chosen, so that nothing else in the channel is corrected before
        // the options are asked for.
        given.stream(MainStream).resolution = entry(main);
        given.stream(AlarmStream).resolution = entry(alarm);
        std::vector<CJTSize> sizes;
        for (const CJTResolutionInfo& each : resolutionOptions(given, stream))
            sizes.push_back(each.size);
        QTEST(sizes, "offered");
    }

    void profilesFollowTheCompression_data()
    {
        QTest::addColumn<int>("compression");
        QTest::addColumn<quint32>("mask");
        QTest::addColumn<QStringList>("offered");
        const QStringList all = {"K6652_Baseline", "K6653_MainProfile", "K6654_HighProfile"};
        QTest::newRow("H.264") << int(Compression::H264) << (h264 | profiles) << all;
        // A profile may also be stored as the compression itself. It then offers the same list as
        // plain H.264.
        QTest::newRow("by its profile") << int(Compression::H264High) << (h264 | profiles) << all;
        // Without the two profile bits only the main profile is left, which needs no bit of its
        // own.
        QTest::newRow("few") << int(Compression::H264) << h264 << QStringList{"K6653_MainProfile"};
        QTest::newRow("H.265") << int(Compression::H265) << (h265 | profiles) << QStringList{"K6653_MainProfile"};
        QTest::newRow("MJPEG") << int(Compression::Mjpeg) << (h264 | profiles) << QStringList();
    }
    void profilesFollowTheCompression()
    {
        QFETCH(int, compression);
        QFETCH(quint32, mask);
        CJTChnCodeCfg given = channel();
        given.stream(SubStream).compression = compression;
        given.stream(SubStream).compressionMask = mask;
        QTEST(texts(profileChoices(given, SubStream)), "offered");
        // The flag outweighs the compression and mask: no profile is offered whatever they say.
        given.stream(SubStream).profileOffered = false;
        QCOMPARE(texts(profileChoices(given, SubStream)), QStringList());
    }

    void nearestBitRate_data()
    {
        QTest::addColumn<int>("bitrate");
        QTest::addColumn<int>("quality");
        QTest::newRow("offered") << 800 << 3;
        // 690 is 90 away from 600 and 110 from 800, so index 2 wins. 300 is 100 away from both 200
        // and 400, and the lower index is taken.
        QTest::newRow("between") << 690 << 2;
        QTest::newRow("as near to both") << 300 << 0;
        QTest::newRow("below all") << -1 << 0;
        QTest::newRow("above all") << INT_MAX << 5;
    }
    void nearestBitRate()
    {
        QFETCH(int, bitrate);
        QTEST(nearestQuality({200, 400, 600, 800, 1000, 1200}, bitrate), "quality");
        // Only indexes 2 and 3 hold bit rates here, and 700 lies midway between them. The row with
        // -1 must give 2 and not match one of the -1 entries.
        QCOMPARE(nearestQuality({-1, -1, 600, 800, -1, -1}, bitrate), bitrate > 700 ? 3 : 2); // -1 is no bit rate
    }

    // 704 x 480 and 704 x 576 go by one name, so a search by name could return the wrong one. An
    // exact size comes first, and the name decides only when that size isn't offered.
    void resolutionsThatShareAName()
    {
        const CJTSize ntsc{704, 480};
        CJTChnCodeCfg given = channel();
        given.otherStreamResolutions[0].resolutions = {entry(ntsc), entry(d1)};
        given.otherStreamResolutions[1].resolutions = {entry(cif), entry(ntsc)};
        QCOMPARE(findResolution(resolutionOptions(given, SubStream), d1)->size, d1);
        given.stream(AlarmStream).exists = false;
        given.stream(AlarmStream).resolution.reset();
        // Beside 1440P the sub stream may have CIF or 704 x 480. Its D1 is gone, and it takes the
        // size of the same name rather than CIF.
        chooseResolution(given, MainStream, fourM);
        QCOMPARE(given.stream(SubStream).size(), ntsc); // what the form shows is what the device gets
    }

    // The range is 10 to 100 if the device gives none or if both its ends are equal, as with 50
    // and 50. A real range such as 5 to 50 is used as it is.
    void intervalsOfFrames()
    {
        CJTStreamCfg stream;
        QCOMPARE(gopRange(stream), (Range{10, 100}));
        stream.ability = CJTChnAbility();
        stream.ability->gopRange = {50, 50};
        QCOMPARE(gopRange(stream), (Range{10, 100}));
        stream.ability->gopRange = {5, 50};
        QCOMPARE(gopRange(stream), (Range{5, 50}));
    }

    // Follows one choice through the channel: the frame rate falls to the new limit, the quality
    // stays at 3, and the bit rate is taken anew for that quality.
    void largerMainResolutionChangesWhatDependsOnIt()
    {
        CJTChnCodeCfg changed = channel();
        const int rateBefore = changed.stream(MainStream).bitrate;
        chooseResolution(changed, MainStream, fourM);
        const CJTStreamCfg& main = changed.stream(MainStream);
        QCOMPARE(main.size(), fourM);
        QVERIFY(main.fps < 25 && main.fps == frameRateLimit(changed, MainStream));
        QCOMPARE(main.quality, 3);
        QVERIFY(main.bitrate != rateBefore);
        // The qualities are indexes into the list of bit rates, so entry 3 belongs to quality 3.
        QCOMPARE(main.bitrate, bitrates(changed, MainStream)[3]);
        // D1 does not fit beside it.
        const CJTStreamCfg& sub = changed.stream(SubStream);
        QCOMPARE(sub.size(), cif);
        QCOMPARE(sub.bitrate, bitrates(changed, SubStream)[3]);
        // The alarm stream is independent here; it follows main only through alarmFollowsMain.
        QCOMPARE(changed.stream(AlarmStream).size(), hd);
    }

    // The streams share the power of the channel. The highest rate offered for one must fit
    // without pushing another above its limit, and lowering one must not shrink the room of the
    // other.
    void frameRatesLeaveRoomForEachOther()
    {
        CJTChnCodeCfg changed = channel();
        chooseResolution(changed, MainStream, fourM);
        const int most = frameRateLimit(changed, SubStream);
        chooseFrameRate(changed, SubStream, most);
        QVERIFY(frameRateLimit(changed, MainStream) >= changed.stream(MainStream).fps);
        chooseFrameRate(changed, MainStream, 1);
        QVERIFY(frameRateLimit(changed, SubStream) >= most);
    }

    void bitRateFollowsACorrectedFrameRate()
    {
        CJTChnCodeCfg changed = channel();
        // Makes the state invalid on purpose: main still has 25 frames. A choice for the sub
        // stream has to bring main down to 20 as well, together with its bit rate.
        changed.power.fps = 20; // less than the main stream has
        chooseFrameRate(changed, SubStream, 5);
        const CJTStreamCfg& main = changed.stream(MainStream);
        QCOMPARE(main.fps, 20);
        QCOMPARE(main.bitrate, bitrates(changed, MainStream)[std::size_t(main.quality)]);
    }

    // While freeBitrate is set, a new frame rate leaves 1234 alone. Once it is off, the next
    // change replaces the number with one from the list.
    void typedBitRateStays()
    {
        CJTChnCodeCfg changed = channel();
        changed.freeBitrate = true;
        changed.stream(MainStream).bitrate = 1234;
        chooseFrameRate(changed, MainStream, 5);
        QCOMPARE(changed.stream(MainStream).bitrate, 1234);
        changed.freeBitrate = false;
        chooseFrameRate(changed, MainStream, 6);
        QVERIFY(changed.stream(MainStream).bitrate != 1234);
    }

    void compressionForcesTheBitRateControl_data()
    {
        QTest::addColumn<int>("compression");
        QTest::addColumn<bool>("plus");
        // The -1 matches value_or(-1) below, which stands for no forced control.
        QTest::addColumn<int>("forced"); // -1: free
        QTest::newRow("free") << int(Compression::H264) << false << -1;
        QTest::newRow("constant") << int(Compression::Mjpeg) << false << int(BitRateControl::Constant);
        QTest::newRow("variable") << int(Compression::H265) << false << int(BitRateControl::Variable);
        QTest::newRow("H.264+") << int(Compression::H264) << true << int(BitRateControl::Variable);
    }
    void compressionForcesTheBitRateControl()
    {
        QFETCH(int, compression);
        QFETCH(bool, plus);
        QFETCH(int, forced);
        CJTChnCodeCfg given = channel();
        // The control starts at 1 in the row for constant and at 0 in the others. The free row
        // must keep its 0, which is what max(0, -1) expects.
        given.stream(SubStream).brc = forced == BitRateControl::Constant;
        switchPlus(given.stream(SubStream), plus);
        chooseCompression(given, SubStream, compression);
        QCOMPARE(forcedControl(given.stream(SubStream)).value_or(-1), forced);
        QCOMPARE(given.stream(SubStream).brc, std::max(0, forced));
        if (compression == Compression::H265)
            QCOMPARE(given.stream(SubStream).profile, 1); // it has no other

        switchPlus(given.stream(SubStream), true);
        switchPlus(given.stream(SubStream), false);
        // Switching plus on and off again leaves the control that the compression forces. If it
        // forces none, the variable control that came with plus remains.
        QCOMPARE(given.stream(SubStream).brc, forcedControl(given.stream(SubStream)).value_or(BitRateControl::Variable));
    }

    void resolutionGroupsNeedARestart_data()
    {
        QTest::addColumn<Change>("change");
        QTest::addColumn<bool>("restarts");
        // Takes the lambdas as Change, because the value streamed into a row must have exactly the
        // type of its column.
        const auto row = [](const char* name, const Change& change, bool restarts) {
            QTest::newRow(name) << change << restarts;
        };
        row("nothing", [](auto&) {}, false);
        row("main, same group", [](auto& c) { c.stream(MainStream).resolution = entry(d1); }, false);
        // entry() leaves the group at 0, so the restart follows from group 1 in the list of main
        // sizes.
        row("main, other group", [](auto& c) { c.stream(MainStream).resolution = entry(fourM); }, true);
        row("alarm, other group", [](auto& c) { c.stream(AlarmStream).resolution = entry(fourM); }, true);
        row("sub, same group", [](auto& c) { c.stream(SubStream).resolution = entry(vga); }, false);
        row("sub, other group", [](auto& c) {
            // The second entry beside 1080P is VGA, which is moved to group 1 here. That is the
            // only difference from the row before, which needs no restart.
            c.otherStreamResolutions[0].resolutions[1].group = 1;
            c.stream(SubStream).resolution = entry(vga);
        }, true);
        // The sub stream list has no 1440P. A size without an entry has no group to compare and
        // doesn't ask for a restart.
        row("not offered before", [](auto& c) { c.stream(SubStream).resolution = entry(fourM); }, false);
    }
    void resolutionGroupsNeedARestart()
    {
        QFETCH(Change, change);
        CJTChnCodeCfg after = channel();
        change(after);
        QTEST(needsRestart(channel(), after), "restarts");
    }

    // Each row changes the source and the target, then says how the target should differ from its
    // own earlier state. Where the last entry is nothing, the target keeps its value because it
    // can't take the one from the source.
    void copiesAsFarAsTheTargetCan_data()
    {
        QTest::addColumn<Change>("changeSource");
        QTest::addColumn<Change>("changeTarget");
        QTest::addColumn<Change>("expected"); // of the target as it was
        const auto row = [](const char* name, const Change& source, const Change& target, const Change& expected) {
            QTest::newRow(name) << source << target << expected;
        };
        const Change nothing = [](auto&) {};
        const auto compression = [](int stream, int value) {
            // Captures by value, since the returned function runs later, when the arguments are
            // gone.
            return [=](CJTChnCodeCfg& c) { c.stream(stream).compression = value; };
        };
        row("same", nothing, nothing, nothing);
        row("H.265", [](auto& c) { chooseCompression(c, MainStream, Compression::H265); }, nothing,
            [](auto& c) { chooseCompression(c, MainStream, Compression::H265); });
        row("no H.265", compression(SubStream, Compression::H265),
            [](auto& c) { c.stream(SubStream).compressionMask = h264 | profiles; }, nothing);
        // MJPEG is not copied, although the mask of the target has it.
        row("MJPEG", compression(MainStream, Compression::Mjpeg), nothing, nothing);
        row("fixed compression", compression(MainStream, Compression::H265),
            [](auto& c) { c.stream(MainStream).compressionEditable = false; }, nothing);
        row("profile", compression(MainStream, Compression::H264High), nothing,
            compression(MainStream, Compression::H264High));
        row("fixed profile", compression(MainStream, Compression::H264High),
            [](auto& c) { c.stream(MainStream).profileEditable = false; }, nothing);
        // The same profile that is copied for the main stream two rows above is not taken over for
        // the sub stream.
        row("profile of the sub stream", compression(SubStream, Compression::H264High), nothing, nothing);
        row("offered bit rate", [](auto& c) { chooseQuality(c, MainStream, 5); }, nothing,
            [](auto& c) { chooseQuality(c, MainStream, 5); });
        // 1234 is in no list, so the target takes it only when its own bit rate is free, as in the
        // next row.
        row("other bit rate", [](auto& c) { c.stream(MainStream).bitrate = 1234; }, nothing, nothing);
        row("free bit rate", [](auto& c) { c.stream(MainStream).bitrate = 1234; },
            [](auto& c) { c.freeBitrate = true; }, [](auto& c) { c.stream(MainStream).bitrate = 1234; });
        // With a variable bit rate the quality is what gets copied. The target works out the bit
        // rate itself, here from its own 200 percent.
        row("variable bit rate", [](auto& c) {
            c.stream(ThirdStream).brc = BitRateControl::Variable;
            c.stream(ThirdStream).quality = 1;
        }, [](auto& c) { c.power.bitratePercent = 200; }, [](auto& c) {
            c.stream(ThirdStream).brc = BitRateControl::Variable;
            chooseQuality(c, ThirdStream, 1);
        });
        row("frame rate", [](auto& c) { chooseFrameRate(c, MainStream, 12); }, nothing,
            [](auto& c) { chooseFrameRate(c, MainStream, 12); });
        row("frame rate above the limit", nothing, [](auto& c) {
            c.power.fps = 20;
            // The target runs at 8 frames and can do 20, while the source has 25. The rate is not
            // cut down to 20; the target keeps its 8.
            chooseFrameRate(c, MainStream, 8);
            chooseFrameRate(c, AlarmStream, 8);
        }, nothing);
        row("I-frame interval", [](auto& c) { c.stream(SubStream).gop = 90; }, nothing,
            [](auto& c) { c.stream(SubStream).gop = 90; });
        // 90 lies outside 10 to 60, so the target stays at its 50.
        row("I-frame interval out of range", [](auto& c) { c.stream(SubStream).gop = 90; },
            [](auto& c) { c.stream(SubStream).ability->gopRange = {10, 60}; }, nothing);
        row("without sound", [](auto& c) { c.stream(SubStream).audioEnable = true; },
            [](auto& c) { c.stream(SubStream).audioEditable = false; }, nothing);
        row("without alarm stream", [](auto& c) { chooseFrameRate(c, AlarmStream, 3); },
            [](auto& c) { c.stream(AlarmStream).exists = false; }, nothing);
    }
    void copiesAsFarAsTheTargetCan()
    {
        QFETCH(Change, changeSource);
        QFETCH(Change, changeTarget);
        QFETCH(Change, expected);
        CJTChnCodeCfg source = channel();
        CJTChnCodeCfg target = channel();
        changeSource(source);
        changeTarget(target);
        // Copied before takeEncoding changes the target, so the expectation builds on the earlier
        // state.
        CJTChnCodeCfg wanted = target;
        expected(wanted);
        takeEncoding(target, source, true);
        for (int number : {MainStream, SubStream, ThirdStream, AlarmStream}) {
            const auto values = [number](const CJTChnCodeCfg& of) {
                const CJTStreamCfg& s = of.stream(number);
                // Puts the compared fields into one list for each stream. The width is enough for
                // the size, as the sizes in this file's channel all differ in it.
                return QList<int>{s.compression, s.profile, s.audioEnable, s.size().width, s.fps,
                                  s.brc,         s.quality, s.bitrate,     s.gop,          s.plusEnable};
            };
            QCOMPARE(values(target), values(wanted));
        }
    }

    // What the target keeps or takes must still be possible there. At 40,000,000 pixels a second
    // 1440P allows at most 10 whole frames, so the 20 of the source can't stand.
    void whatTheTargetKeepsFitsToo()
    {
        CJTChnCodeCfg source = channel();
        chooseResolution(source, MainStream, fourM);
        chooseFrameRate(source, MainStream, 20);
        CJTChnCodeCfg target = channel();
        target.power.pixelsPerSecond = 40'000'000;
        // This is the row for the sub stream beside 1440P. Neither the D1 of the target nor the
        // CIF of the source is in it, so VGA is all that is left.
        target.otherStreamResolutions[1].resolutions = {entry(vga)}; // CIF is not among them
        takeEncoding(target, source, true);
        const CJTStreamCfg& main = target.stream(MainStream);
        QCOMPARE(main.size(), fourM);
        QVERIFY(main.fps <= frameRateLimit(target, MainStream));
        QCOMPARE(target.stream(SubStream).size(), vga);
    }

    void networkAlarmStreamFollowsTheMainStream()
    {
        CJTChnCodeCfg changed = channel();
        chooseResolution(changed, MainStream, fourM);
        chooseCompression(changed, MainStream, Compression::H265);
        changed.stream(MainStream).audioEnable = true;
        // The second argument is the channel before the edits. Comparing main with it tells what
        // has changed and has to be passed on to the alarm stream.
        alarmFollowsMain(changed, channel());
        const CJTStreamCfg& alarm = changed.stream(AlarmStream);
        QCOMPARE(alarm.size(), fourM);
        QCOMPARE(alarm.compression, int(Compression::H265));
        QVERIFY(alarm.audioEnable);
        // The alarm stream had 25 frames, too many for its new size, so its rate has to come down
        // too.
        QVERIFY(alarm.fps <= frameRateLimit(changed, AlarmStream));
        QCOMPARE(alarm.gop, 50);
    }

    // Only the sound of main has changed, so only that is passed on. The size stays at D1, and
    // even the 60 frames stay as stored, because correcting them would be an edit that nobody
    // made.
    void networkAlarmStreamKeepsWhatItDoesNotFollow()
    {
        CJTChnCodeCfg stored = channel();
        stored.stream(AlarmStream).resolution = entry(d1);
        stored.stream(AlarmStream).fps = 60; // beyond its limits
        CJTChnCodeCfg changed = stored;
        changed.stream(MainStream).audioEnable = true;
        alarmFollowsMain(changed, stored);
        QVERIFY(changed.stream(AlarmStream).audioEnable);
        QCOMPARE(changed.stream(AlarmStream).size(), d1);
        QCOMPARE(changed.stream(AlarmStream).fps, 60);
    }
};

// Nothing here needs widgets or an event loop, so the tests run without an application object.
QTEST_APPLESS_MAIN(TestEncodingOptions)
#include "test_encodingoptions.moc"
