#pragma once

#include <QEvent>
#include <QPointer>
#include <QWidget>

class QAction;
class QPainter;

// A widget that fills a line of a menu, or most of one, and stands for an action.
class MenuRowFace
{
public:
    MenuRowFace();
    virtual ~MenuRowFace();

    // These are what screen readers learn about it.
    virtual QAction* action() const = 0;
    virtual bool isChecked() const;
    virtual QString description() const;
    virtual void press() = 0;

protected:
    // As high as the menu's ordinary items.
    static QSize sizeOf(const QWidget* row);
    // Whether the menu's highlight is on the item that the widget fills.
    static bool isCurrent(const QWidget* itemWidget);
    static void drawFocus(QPainter* painter, const QWidget* row, const QRect& rect, int radius,
                          const QString& themeClass);
    static void fill(QPainter* painter, const QRect& rect, int radius, const QColor& color);
};

// One that knows whether it is highlighted, by the mouse or by the keyboard.
template<typename Base>
class MenuRow : public Base, public MenuRowFace
{
public:
    using Base::Base;

    bool isActive() const { return m_isActive; }
    // True when that changes something. A disabled row stays as it is.
    bool setActive(bool active)
    {
        if (!this->isEnabled() || active == m_isActive)
            return false;
        m_isActive = active;
        if (!active)
            this->setAttribute(Qt::WA_UnderMouse, false);
        this->update();
        return true;
    }

protected:
    virtual void hoverEntered() = 0;
    virtual void hoverLeft() = 0;

    bool isFocusShown() const
    {
        return this->hasFocus() && this->isEnabled() && m_isActive && !this->underMouse();
    }

    void enterEvent(QEvent*) override
    {
        m_isActive = true;
        this->update();
        hoverEntered();
    }
    void leaveEvent(QEvent*) override
    {
        m_isActive = false;
        this->update();
        hoverLeft();
    }
    // The keyboard may have taken the highlight away from where the mouse rests.
    void mouseMoveEvent(QMouseEvent*) override
    {
        const bool isNew = !this->underMouse();
        this->setAttribute(Qt::WA_UnderMouse);
        if (isNew || !m_isActive)
            this->update();
        if (!std::exchange(m_isActive, true))
            hoverEntered();
    }
    void showEvent(QShowEvent* event) override
    {
        Base::showEvent(event);
        m_isActive = this->underMouse();
        this->update();
    }

private:
    bool m_isActive = false;
};
