#pragma once

#include "web/containers/jsapibrowser/KxJsapiBrowserWidget.h"

#include <QPointer>

// A browser widget on loan. While the handle lives it can give the widget back and gets the same one again
// for some minutes, with its page; later an empty one. It may outlive the widget's parent, which takes the
// widget with it.
class CORVANE_EXPORT KxJsapiBrowserCacheWidget
{
public:
    KxJsapiBrowserCacheWidget();
    ~KxJsapiBrowserCacheWidget();
    KxJsapiBrowserCacheWidget(KxJsapiBrowserCacheWidget&& other) noexcept;
    KxJsapiBrowserCacheWidget& operator=(KxJsapiBrowserCacheWidget&& other) noexcept;

    // Borrows a widget for a place in that parent.
    void init(QWidget* parent, IJSApiBrowsersGroup* group, bool show);
    // Gives it back.
    void clear();

    // Null before and after.
    operator KxJsapiBrowserWidget*() const { return m_widget; }
    KxJsapiBrowserWidget* operator->() const { return m_widget; }

private:
    quint64 m_key; // the handle's own, which no other ever has
    QPointer<KxJsapiBrowserWidget> m_widget;
};
