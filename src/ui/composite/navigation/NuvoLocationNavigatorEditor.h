#pragma once

#include "ui/controls/NuvoWidget.h"

class NuvoLocNavigationEditor;
class NuvoLocationNavigator;

// An address bar: the path as buttons, a field in which the user can type one, and the buttons back, forward
// and up. The owner opens the requested folder and calls the navigator's setPath().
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
    // Emitted when the user chooses or types a path. `id` is empty if it was typed.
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
