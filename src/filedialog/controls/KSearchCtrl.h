#pragma once

#include "ui/editors/NuvoLineEditor.h"

// The file dialog's field for searching files. Return or a click on the icon starts a search. A button that
// clears the field ends it.
class CORVANE_EXPORT KSearchCtrl : public NuvoLineEditor
{
    Q_OBJECT

public:
    explicit KSearchCtrl(int id, QWidget* parent = nullptr);

    void showClearButton(bool isShown);

Q_SIGNALS:
    void searchRequested(const QString& text);
    void cleared();
    // Emitted when the user moves on to the list of results.
    void listWanted();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void search();

    QAction* m_clear;
};
