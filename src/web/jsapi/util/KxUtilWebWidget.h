#pragma once

#include "platform/Export.h"

#include <QWidget>

// A small window that a page opens over its own: the host derives its kind, which shows the address, and
// hands a factory for it to KxJSApiUtilHandler::setWebWidgetFactory. It lives as long as the page's window.
class CORVANE_EXPORT KxUtilWebWidget : public QWidget
{
    Q_OBJECT

public:
    explicit KxUtilWebWidget(QWidget* parent);
    ~KxUtilWebWidget() override;

    void setStartupUrl(const QString& url);
    QString startupUrl() const;

    // Follows once size and address are set: gives the window its shape and the cross in its corner.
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

class CORVANE_EXPORT KxUtilWebWidgetFactoryBase
{
public:
    virtual ~KxUtilWebWidgetFactoryBase() = default;

    virtual KxUtilWebWidget* create(QWidget* parent) = 0;
};
