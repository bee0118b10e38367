#pragma once

#include "filedialog/PaneDialog.h"

#include <QLabel>

// A page that shows a pane of the file dialog without the dialog.
class PanePage : public QWidget, public PaneDialog
{
public:
    explicit PanePage(const QString& text)
        : m_choice(new QLabel(text))
    {}

    QWidget* dialogWindow() const override { return window(); }
    bool isOpenDialog() const override { return true; }
    QString appName() const override { return "vekoffice"; }
    QString infoColFrom() const override { return "gallery"; }
    int selectedNavigationId() const override { return 0; }
    void setFileNameText(const QString&) override {}
    void confirm() override {}
    void cancel() override {}
    void finishDialog(bool) override {}
    void showSearchPage() override {}
    void relayoutWithSavedPage() override {}

protected:
    // Shows what the user has chosen.
    QLabel* const m_choice;
};
