#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

class NuvoLabel;
class NuvoShadowBorder;

// The base class of the small windows that show how an app is being loaded. It has a shadow instead of a
// frame, and the user can drag it by its background. Its theme class defines "background", "radius", and a
// colour and a font for each text.
class CORVANE_EXPORT AppPanel : public QWidget
{
    Q_OBJECT

public:
    AppPanel(QWidget* parent, const QString& themeClass);
    ~AppPanel() override;

protected:
    QString themeClass() const;
    // Sets the theme class. Call before the window is shown, because round corners need a translucent window.
    void setThemeClass(const QString& themeClass);

    // Turns the panel into a window with a shadow. Call once.
    void becomeWindow(Qt::WindowFlags flags);
    // Adds a label. Its colour is the theme's value for `role`, such as "title", and its font that for
    // "title-text".
    NuvoLabel* addLabel(const char* role);
    static void setRole(NuvoLabel* label, const char* role, const QString& themeClass);

    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    int radius() const;
    void cutToOutline();

    struct Private;
    const std::unique_ptr<Private> d;
};
