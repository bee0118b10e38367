#pragma once

#include "ui/controls/NuvoWidget.h"

class NuvoLocNavigationEditor;
class NuvoLocationNavigator;

// An address bar: the path as buttons, a field to type one when the place behind them is clicked, and buttons
// for back, forward and up. The owner goes where the signals ask, and gives the navigator the path.
class CORVANE_EXPORT NuvoLocationNavigatorEditor : public NuvoWidget
{
    Q_OBJECT
    Q_PROPERTY(bool frontBtnWidgetVisible READ frontBtnWidgetVisible WRITE setFrontBtnWidgetVisible)

public:
    explicit NuvoLocationNavigatorEditor(QWidget* parent = nullptr);
    ~NuvoLocationNavigatorEditor() override;

    NuvoLocationNavigator* navigator() const;
    NuvoLocNavigationEditor* lineEditor() const;
    bool frontBtnWidgetVisible() const;
    void setFrontBtnWidgetVisible(bool visible);

Q_SIGNALS:
    // Clicked folders come with their identifier, typed paths without.
    void sigGoToLocation(const QString& path, const QString& id);
    void sigReturnToPrevLocation();
    void sigForwardToNextLocation();
    void sigGoToParentLocation();

protected Q_SLOTS:
    void onLocNavigatorEditorRequested();
    void onLocNavigatorEditorCloseRequested();
    void onLocNavigatorEditorJumpRequested();

private:
    class Private;
    const std::unique_ptr<Private> d;
};
