#pragma once

#include "platform/kbase/xo_comptr.h"

#include <QMetaType>
#include <QStringList>

// A page that waits for its user to choose files.
class IJSApiCefFileDialogCallback : public IUnknown
{
public:
    virtual void Continue(int filterIndex, const std::vector<QString>& paths) = 0;
    virtual void Cancel() = 0;
};
using CefViewFileDialogCallBackRefPtr = kbase::xo_comptr<IJSApiCefFileDialogCallback>;
Q_DECLARE_METATYPE(CefViewFileDialogCallBackRefPtr)

enum class PageFileDialogMode { OpenFile, OpenFiles, ShowFolder, SaveFile };

// Asks the user. Filters are suffixes (".png") or kinds ("image/*"); without a path the dialog begins in the
// user's home. Empty when the user chose nothing.
QStringList askForFiles(PageFileDialogMode mode, const QString& title, const QString& path,
                        const QStringList& acceptFilters);
