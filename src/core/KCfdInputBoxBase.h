#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QStringList>

#include <functional>
#include <memory>

class QPalette;
class QWidget;

// The suite's dialog for choosing files and folders, on this computer and in the cloud. Its settings and
// results are strings by name. A flag is "1" or "0".
class CORVANE_EXPORT KCfdInputBoxBase
{
public:
    using Parameters = QMap<QString, QString>;
    using Callback = std::function<void()>;

    virtual ~KCfdInputBoxBase();

    // Sets the dialog's settings. `output` must exist until the dialog is closed. `first`, `second` and
    // `flag` are only used by the dialog's own programs. Others pass 0 and false.
    virtual void setParams(int first, int second, const Parameters& input, Parameters& output, bool flag) = 0;
    virtual void setPalette(const QPalette& palette) = 0;
    virtual void setModal(bool modal) = 0;
    // Shows the dialog until it is closed. Returns the chosen paths, or none if it was cancelled. For files
    // in the cloud, output has more information.
    virtual QStringList exec(QWidget* parent, int mode, const Callback& closed) = 0;
};

// Returns a new dialog of the suite's add-on, or null if it isn't installed.
CORVANE_EXPORT std::unique_ptr<KCfdInputBoxBase> loadCloudFileDialogProxy();

// The add-on's function. The caller owns the dialog.
extern "C" Q_DECL_EXPORT KCfdInputBoxBase* CreateCfdInputBoxProxy();
