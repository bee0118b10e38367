#pragma once

#include "platform/Export.h"

#include <QWidget>

// A small window that a page opens above its own window. The host derives a class from it that shows the
// address, and passes a factory for that class to KxJSApiUtilHandler::setWebWidgetFactory(). Deleted with the
// page's window.
class CORVANE_EXPORT KxUtilWebWidget : public QWidget
{
    Q_OBJECT

public:
    explicit KxUtilWebWidget(QWidget* parent);
    ~KxUtilWebWidget() override;

    void setStartupUrl(const QString& url);
    QString startupUrl() const;

    // Sets the window's shape and adds the close button. Call after the size and the address are set.
    virtual void init();

Q_SIGNALS:
    void initFinshed();

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void adjustCloseButton();

    struct Private;
    const std::unique_ptr<Private> d;
};

// Creates the small windows that pages open. Implemented by the host.
class CORVANE_EXPORT KxUtilWebWidgetFactoryBase
{
public:
    virtual ~KxUtilWebWidgetFactoryBase() = default;

    virtual KxUtilWebWidget* create(QWidget* parent) = 0;
};
