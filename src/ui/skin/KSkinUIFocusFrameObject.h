#pragma once

#include "ui/skin/KSkinUIStateFrameObject.h"

// The ring round what has the keyboard's focus in a window. It remembers where the focus came from.
class CORVANE_EXPORT KSkinUIFocusFrameObject : public KSkinUIStateFrameObject
{
    Q_OBJECT

public:
    explicit KSkinUIFocusFrameObject(QWidget* window);
    ~KSkinUIFocusFrameObject() override;

    QWidget* focusWidget() const;
    QWidget* previousFocusWidget() const;
    // False when the focus came from a widget that had vanished.
    bool isPreviousFocusShown() const;
    // Lets the focused widget draw or drop its own focus border.
    void notifyFocusBorderState(bool on);

private Q_SLOTS:
    void onAppFocusChanged(QWidget* old, QWidget* now);

private:
    QPointer<QWidget> m_previousFocus;
    QPointer<QWidget> m_currentFocus;
    bool m_isPreviousFocusShown = true;
};
