#pragma once

#include <QEvent>
#include <QPointer>
#include <QWidget>

class QAction;
class QPainter;

// A widget in a menu that represents an action and fills a row, or most of it. Screen readers get its
// description from the virtual functions.
class MenuRowFace
{
public:
    MenuRowFace();
    virtual ~MenuRowFace();

    virtual QAction* action() const = 0;
    virtual bool isCheckable() const;
    virtual bool isChecked() const;
    virtual QString description() const;
    virtual void press() = 0;

protected:
    // Returns a size with the height of the menu's ordinary items.
    static QSize sizeOf(const QWidget* row);
    // Returns whether the item that the widget fills is the menu's current one.
    static bool isCurrent(const QWidget* itemWidget);
    static void drawFocus(QPainter* painter, const QWidget* row, const QRect& rect, int radius,
                          const QString& themeClass);
    static void fill(QPainter* painter, const QRect& rect, int radius, const QColor& color);
    // Returns whether the release of a mouse button ends a click on the row.
    static bool isClick(const QWidget* row, const QMouseEvent* release);
};

// A MenuRowFace that knows whether the mouse or the keyboard highlights it. Row is the derived class, which
// declares the signals clicked(), sigMouseHover() and sigMouseLeave().
template<typename Row, typename Base>
class MenuRow : public Base, public MenuRowFace
{
public:
    using Base::Base;

    void press() override { Q_EMIT row()->clicked(); }

    bool isActive() const { return m_isActive; }
    // Sets whether the row is highlighted. Returns whether that has changed. Does nothing if the row is
    // disabled.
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
    virtual void hoverEntered() { Q_EMIT row()->sigMouseHover(); }
    virtual void hoverLeft() { Q_EMIT row()->sigMouseLeave(); }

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
    // Highlights the row again, because the keyboard may have moved the highlight to another row.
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
    Row* row() { return static_cast<Row*>(this); }

    bool m_isActive = false;
};
