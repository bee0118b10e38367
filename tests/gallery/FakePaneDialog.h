#pragma once

#include "filedialog/PaneDialog.h"

// A file dialog for panes without a window. Records what the panes request.
struct FakePaneDialog : PaneDialog
{
    QWidget* dialogWindow() const override { return nullptr; }
    bool isOpenDialog() const override { return isOpening; }
    QString appName() const override { return "vek"; }
    QString infoColFrom() const override { return "test"; }
    int selectedNavigationId() const override { return 0; }
    void setFileNameText(const QString& text) override { name = text; }
    void confirm() override { ++confirmations; }
    void cancel() override {}
    void finishDialog(bool) override { ++endings; }
    bool allowsSaving(const QString&) override { return isSavingAllowed; }
    void showSearchPage() override {}
    void relayoutWithSavedPage() override {}

    bool isOpening = true;
    bool isSavingAllowed = true;
    QString name;
    int confirmations = 0;
    int endings = 0;
};
