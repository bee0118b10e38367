#pragma once

#include "web/containers/webdialogs/KxCommonWebDialog.h"

// What the page learns of the file that doesn't fit any more. An empty address is that of the suite's own
// page.
struct SpaceTransfiniteDlgInfo
{
    quint64 compId = 0; // the company
    QString preset;
    QString position;
    QString action;
    QString fileName;
    QString fileLocation;
    QString url;
    int fileNum = 0;
    bool isFolder = false;
};

// Tells people that their room in the cloud is used up. It is a page, which may ask to save the file on this
// machine instead. Closing deletes it, as with all web dialogs.
class CORVANE_EXPORT KSpaceTransfiniteDlg : public corvane::KxCrossPlatformWebDialog
{
    Q_OBJECT

public:
    explicit KSpaceTransfiniteDlg(QWidget* parent = nullptr);

    // Also for the first time.
    void reload(const SpaceTransfiniteDlgInfo& info);
    // Of the screen where the mouse is.
    void moveToScrenCenter();

Q_SIGNALS:
    // A copy of the file, or without one the kind of document.
    void sig_saveToLocal(const QString& fileCachePath, const QString& appType);

protected:
    corvane::KxCommonJsApi* initJsObject() override;
    void loadWebView() override;
    void resizeEvent(QResizeEvent* event) override;
};
