#pragma once

#include <QObject>

class QWidget;

// Gives Qt's own popups the round frame and the shadow of the toolkit's: menus, lists of combo boxes,
// calendars of date fields, and tool tips. Owned by its popup.
class PopupFrame : public QObject
{
public:
    // Does nothing for other widgets, or if the theme lacks the frame. Call before the popup is first shown.
    static void attachTo(QWidget* widget);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    PopupFrame(QWidget* popup, const QString& themeClass, bool paints);

    void addShadow();
    void cutToOutline() const;

    QWidget& m_popup;
    const QString m_themeClass;
    bool m_hasShadow = false;
    const bool m_paints; // the popup itself has no face, or a square one
};
