#pragma once

#include "web/containers/webdialogs/KxCommonWebDialog.h"

// Information for the page about the file that exceeds the available space. If url is empty, the suite's own
// page is shown.
struct SpaceTransfiniteDlgInfo
{
    quint64 compId = 0; // the company's ID
    QString preset;
    QString position;
    QString action;
    QString fileName;
    QString fileLocation;
    QString url;
    int fileNum = 0;
    bool isFolder = false;
};

// A dialog with a page that tells the user that the cloud drive is full. The page can ask to save the file on
// this machine instead. Deletes itself when closed.
class CORVANE_EXPORT KSpaceTransfiniteDlg : public corvane::KxCrossPlatformWebDialog
{
    Q_OBJECT

public:
    explicit KSpaceTransfiniteDlg(QWidget* parent = nullptr);

    // Loads the page for this file. Also call it for the first page.
    void reload(const SpaceTransfiniteDlgInfo& info);
    // Moves the dialog to the centre of the screen that the mouse is on.
    void moveToScrenCenter();

Q_SIGNALS:
    // Emitted when the user wants to save the file on this machine. fileCachePath is a copy of the file; if
    // it is empty, appType is the kind of document.
    void sig_saveToLocal(const QString& fileCachePath, const QString& appType);

protected:
    corvane::KxCommonJsApi* initJsObject() override;
    void loadWebView() override;
    void resizeEvent(QResizeEvent* event) override;
};
