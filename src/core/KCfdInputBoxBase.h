#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QStringList>

#include <functional>
#include <memory>

class QPalette;
class QWidget;

// The suite's dialog for choosing files and folders, on this machine and in the cloud. What it is to show and
// what was chosen go by name, as texts: a flag is "1" or "0".
class CORVANE_EXPORT KCfdInputBoxBase
{
public:
    using Parameters = QMap<QString, QString>;
    using Callback = std::function<void()>;

    virtual ~KCfdInputBoxBase();

    // The output has to live until the dialog is closed. The numbers and the flag are there for the dialog's
    // own programs; others leave them at 0 and false.
    virtual void setParams(int first, int second, const Parameters& input, Parameters& output, bool flag) = 0;
    virtual void setPalette(const QPalette& palette) = 0;
    virtual void setModal(bool modal) = 0;
    // Returns the chosen paths when the dialog has closed; none when the user gave up. Of a choice in the
    // cloud, the output says more.
    virtual QStringList exec(QWidget* parent, int mode, const Callback& closed) = 0;
};

// A new dialog of the suite's add-on for it; null where that isn't installed.
CORVANE_EXPORT std::unique_ptr<KCfdInputBoxBase> loadCloudFileDialogProxy();
