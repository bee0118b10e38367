#pragma once

#include "platform/Export.h"

#include <QString>

class QWidget;

// What the panes of the file dialog see of it: recent files, search and the clouds. Whoever shows a pane
// alone implements it too.
class CORVANE_EXPORT PaneDialog
{
public:
    virtual ~PaneDialog();

    // Over which messages appear.
    virtual QWidget* dialogWindow() const = 0;
    virtual bool isOpenDialog() const = 0;
    // The program for which the dialog is open: "vek", "plix", "vorn", "pdf" or another.
    virtual QString appName() const = 0;
    // Where in that program, for reports.
    virtual QString infoColFrom() const = 0;
    // The selected place, by NavigationId.
    virtual int selectedNavigationId() const = 0;

    // The chosen file's name, for the dialog's own field.
    virtual void setFileNameText(const QString& name) = 0;
    // As the dialog's own buttons do.
    virtual void confirm() = 0;
    virtual void cancel() = 0;
    // Ends the dialog without a choice of its own; the pane has one. With saveMainPage the next dialog opens
    // with the same page.
    virtual void finishDialog(bool saveMainPage) = 0;

    // The results of a search take the place of the files, and give it back.
    virtual void showSearchPage() = 0;
    virtual void relayoutWithSavedPage() = 0;
};
