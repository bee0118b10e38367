#pragma once

#include <QObject>

class QWidget;

// Gives Qt's own popups the toolkit's round frame and shadow: menus, lists of combo boxes, calendars of date
// fields, and tool tips. Owned by the popup.
class PopupFrame : public QObject
{
public:
    // Adds the frame to a popup. Does nothing for other widgets, or if the theme has no frame. Call before
    // the popup is first shown.
    static void attachTo(QWidget* widget);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    PopupFrame(QWidget* popup, const QString& themeClass, bool paints);

    void addShadow();
    void cutToOutline() const;

    QWidget& m_popup;
    const QString m_themeClass;
    bool m_hasShadow;
    const bool m_paints; // whether the popup has no background of its own, or a square one
};
