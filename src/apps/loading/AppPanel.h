#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

class NuvoLabel;
class NuvoShadowBorder;

// The ground of the small windows that tell how an app loads: frameless, with a shadow, and moved by any
// place where there is no control. Its theme class gives "background" and "radius", and to each text a colour
// and a font.
class CORVANE_EXPORT AppPanel : public QWidget
{
    Q_OBJECT

public:
    AppPanel(QWidget* parent, const QString& themeClass);
    ~AppPanel() override;

protected:
    QString themeClass() const;
    // Round corners need a translucent window, which it has to be before it shows.
    void setThemeClass(const QString& themeClass);

    // Called once, to make it a window with a shadow.
    void becomeWindow(Qt::WindowFlags flags);
    // Its colour is the theme's value of the role, "title", its font that of "title-text".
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
