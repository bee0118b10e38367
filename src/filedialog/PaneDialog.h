#pragma once

#include "platform/Export.h"

#include <QString>

class QWidget;

// The interface through which the panes for recent files, search and the clouds use the file dialog. A
// program that shows a pane outside the file dialog must implement it.
class CORVANE_EXPORT PaneDialog
{
public:
    virtual ~PaneDialog();

    // Returns the window over which a pane shows messages.
    virtual QWidget* dialogWindow() const = 0;
    virtual bool isOpenDialog() const = 0;
    // Returns the program that has opened the dialog: "vek", "plix", "vorn", "pdf" or another.
    virtual QString appName() const = 0;
    // Returns the part of the program from which the dialog was opened, for reports.
    virtual QString infoColFrom() const = 0;
    // Returns the NavigationId of the selected place.
    virtual int selectedNavigationId() const = 0;

    // Puts the name of the chosen file into the dialog's field.
    virtual void setFileNameText(const QString& name) = 0;
    // Acts like the dialog's button that opens or saves.
    virtual void confirm() = 0;
    virtual void cancel() = 0;
    // Closes the dialog when the pane has the choice. Set saveMainPage to open the next dialog with the same
    // page.
    virtual void finishDialog(bool saveMainPage) = 0;

    // Returns whether the document may be saved under a path that a pane has chosen. If not, tells the user
    // why.
    virtual bool allowsSaving(const QString& path);

    // Shows the search results instead of the files, until relayoutWithSavedPage() is called.
    virtual void showSearchPage() = 0;
    virtual void relayoutWithSavedPage() = 0;
};
