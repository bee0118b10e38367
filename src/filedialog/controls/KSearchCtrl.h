#pragma once

#include "ui/editors/NuvoLineEditor.h"

// The field for searching files. Return or its glass searches; once something was searched, it can be
// cleared, which ends the search.
class CORVANE_EXPORT KSearchCtrl : public NuvoLineEditor
{
    Q_OBJECT

public:
    explicit KSearchCtrl(int id, QWidget* parent = nullptr);

    void showClearButton(bool isShown);

Q_SIGNALS:
    void searchRequested(const QString& text);
    void cleared();
    // The person goes on to what was found.
    void listWanted();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void search();

    QAction* m_clear;
};
