#pragma once

#include "platform/kbase/xo_comptr.h"

#include <QMetaType>
#include <QStringList>

// Receives the files that the user chooses for a page.
class IJSApiCefFileDialogCallback : public IUnknown
{
public:
    virtual void Continue(int filterIndex, const std::vector<QString>& paths) = 0;
    virtual void Cancel() = 0;
};
using CefViewFileDialogCallBackRefPtr = kbase::xo_comptr<IJSApiCefFileDialogCallback>;
Q_DECLARE_METATYPE(CefViewFileDialogCallBackRefPtr)

enum class PageFileDialogMode { OpenFile, OpenFiles, ShowFolder, SaveFile };

// Lets the user choose files and returns their paths, or an empty list if the user cancels. acceptFilters are
// suffixes (".png") or types ("image/*"). If `path` is empty, the dialog starts in the home folder.
QStringList askForFiles(PageFileDialogMode mode, const QString& title, const QString& path,
                        const QStringList& acceptFilters);
