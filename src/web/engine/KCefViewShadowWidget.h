#pragma once

#include "platform/Export.h"
#include "ui/draw/VuviZiDelayInit.h"

#include <memory>

class HostFollower;

// A window behind a web view that is a little larger and draws a rounded card with a shadow. It follows the
// view, ignores the mouse and is deleted with the view.
class CORVANE_EXPORT KCefViewShadowWidget : public VuviZiDelayInit<QWidget>
{
    Q_OBJECT

public:
    KCefViewShadowWidget(QWidget* host, const QString& themeClassName);
    ~KCefViewShadowWidget() override;

    QWidget* hostWidget() const;
    void setAutoDelete(bool on);
    void setThemeClassName(const QString& name);

public Q_SLOTS:
    void onSkinChanged();
    // Sets the colour of the card. If `color` isn't valid, nothing changes.
    void updateFillColor(const QColor& color);

protected:
    void init() override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QString currentThemeClass() const;
    void setWindowAttributes();
    void followHost(int change);

    QString m_themeClassName;
    const std::unique_ptr<HostFollower> m_follower;
    QColor m_fillColor;
};
