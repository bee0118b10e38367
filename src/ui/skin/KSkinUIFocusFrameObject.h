#pragma once

#include "ui/skin/KSkinUIStateFrameObject.h"

// The ring around the control with the keyboard focus in a window. Stores where the focus came from.
class CORVANE_EXPORT KSkinUIFocusFrameObject : public KSkinUIStateFrameObject
{
    Q_OBJECT

public:
    explicit KSkinUIFocusFrameObject(QWidget* window);
    ~KSkinUIFocusFrameObject() override;

    QWidget* focusWidget() const;
    QWidget* previousFocusWidget() const;
    // Returns whether the widget that had the focus before was still visible.
    bool isPreviousFocusShown() const;
    // Notifies the focused widget that it must draw or remove its own focus border.
    void notifyFocusBorderState(bool on);

private Q_SLOTS:
    void onAppFocusChanged(QWidget* old, QWidget* now);

private:
    QPointer<QWidget> m_previousFocus;
    QPointer<QWidget> m_currentFocus;
    bool m_isPreviousFocusShown = true;
};
