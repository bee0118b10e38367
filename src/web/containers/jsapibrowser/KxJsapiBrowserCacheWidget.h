#pragma once

#include "web/containers/jsapibrowser/KxJsapiBrowserWidget.h"

#include <QPointer>

// A handle for a browser widget from the pool. If init() is called again within some minutes after clear(),
// it gets the same widget with its page, otherwise an empty one. The widget is owned by its parent, and the
// handle may exist longer.
class CORVANE_EXPORT KxJsapiBrowserCacheWidget
{
public:
    KxJsapiBrowserCacheWidget();
    ~KxJsapiBrowserCacheWidget();
    KxJsapiBrowserCacheWidget(KxJsapiBrowserCacheWidget&& other) noexcept;
    KxJsapiBrowserCacheWidget& operator=(KxJsapiBrowserCacheWidget&& other) noexcept;

    // Gets a widget from the pool and puts it into `parent`.
    void init(QWidget* parent, IJSApiBrowsersGroup* group, bool show);
    // Returns the widget to the pool.
    void clear();

    // Returns the widget, or null before init() and after clear().
    operator KxJsapiBrowserWidget*() const { return m_widget; }
    KxJsapiBrowserWidget* operator->() const { return m_widget; }

private:
    quint64 m_key; // unique for each handle
    QPointer<KxJsapiBrowserWidget> m_widget;
};
