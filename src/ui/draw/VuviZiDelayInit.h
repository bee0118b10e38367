#pragma once

#include <QWidget>

// A base class for widgets that create their contents when they are first shown. Derive from
// VuviZiDelayInit<Base> instead of Base and create the contents in init().
template<typename Base>
class VuviZiDelayInit : public Base
{
public:
    explicit VuviZiDelayInit(QWidget* parent = nullptr)
        : Base(parent)
    {}
    VuviZiDelayInit(QWidget* parent, Qt::WindowFlags flags)
        : Base(parent, flags)
    {}

    void setVisible(bool visible) override
    {
        if (visible)
            ensureInit();
        Base::setVisible(visible);
    }

protected:
    virtual void init() = 0;

    void ensureInit()
    {
        if (m_initialized)
            return;
        m_initialized = true; // init() may show the widget
        this->setProperty("_initializing_", true);
        init();
        this->setProperty("_initializing_", false);
    }

private:
    bool m_initialized = false;
};
