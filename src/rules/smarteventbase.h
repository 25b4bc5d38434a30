#pragma once

#include "page/liveview.h"
#include "page/settingspage.h"
#include "platform/config/smart.h"

// A page about a rule whose lines or areas the user draws on the live view, one at a time. What the user has drawn
// goes into the draft of the rule when another region is shown, and when the page asks for it.
class smartEventBase : public ChannelRecordPage<CJTSmartEvent> {
    Q_OBJECT

protected:
    smartEventBase(quint32 readCode, int drawMode, QWidget* parent);

    // These work on regions that the rule has. One that doesn't exist is shown as nothing.
    void switchRegion(int index);
    virtual void drawDefaultRegion(int index);
    // Part 0 is the line or area itself, 1 a counter's box.
    void clearRegion(int index, int part = 0, bool exist = false);
    void storeRegion(CJTSmartEventBase& rule);
    // Before another rule is shown, so that the figure shown never gets into it.
    void forgetRegion();

    DrawRegion region; // of the rule's region regionIndex; -1 for none

private:
    void draw();

    DrawRegion given_;          // as the rule had it when it was drawn
    std::vector<QPoint> drawn_; // as the live view gives them back while the user leaves the figure alone
};
