/*
 * Borrows a browser widget from the pool under a key that belongs to the handle. init() takes a
 * widget and clear() parks it under the same key, by which the pool can find it again.
 */
#include "web/containers/jsapibrowser/KxJsapiBrowserCacheWidget.h"

#include "web/containers/jsapibrowser/KxJsapiBrowserWidgetPool.h"

namespace {

quint64 newKey()
{
    static quint64 lastKey = 0;
    return ++lastKey;
}

} // namespace

KxJsapiBrowserCacheWidget::KxJsapiBrowserCacheWidget()
    : m_key(newKey())
{}

KxJsapiBrowserCacheWidget::~KxJsapiBrowserCacheWidget()
{
    clear();
}

KxJsapiBrowserCacheWidget::KxJsapiBrowserCacheWidget(KxJsapiBrowserCacheWidget&& other) noexcept
    : m_key(std::exchange(other.m_key, newKey()))
    , m_widget(std::exchange(other.m_widget, nullptr))
{}

KxJsapiBrowserCacheWidget& KxJsapiBrowserCacheWidget::operator=(KxJsapiBrowserCacheWidget&& other) noexcept
{
    std::swap(m_key, other.m_key);
    std::swap(m_widget, other.m_widget);
    return *this;
}

void KxJsapiBrowserCacheWidget::init(QWidget* parent, IJSApiBrowsersGroup* group, bool show)
{
    // Parks the current widget first, so that take() can find it under the key.
    clear();
    KxJsapiBrowserWidgetPool* const pool = KxJsapiBrowserWidgetPool::instance();
    if (!pool)
        return;
    m_widget = pool->take(m_key).release();
    m_widget->SetUseCookie(true);
    m_widget->cancelCache(parent, group, show);
}

void KxJsapiBrowserCacheWidget::clear()
{
    // If the parent has already deleted the widget, this is null. If the pool is gone, the widget
    // is deleted here.
    std::unique_ptr<KxJsapiBrowserWidget> widget(std::exchange(m_widget, nullptr));
    KxJsapiBrowserWidgetPool* const pool = widget ? KxJsapiBrowserWidgetPool::instance() : nullptr;
    if (!pool)
        return;
    // Detaches the widget from its parent, which would otherwise still delete it while the pool
    // owns it.
    widget->doCache();
    pool->park(m_key, std::move(widget));
}
