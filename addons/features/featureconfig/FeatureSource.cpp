/*
 * Keeps the newest parsed configuration and tells listeners when it is replaced. A change in the
 * kept text leads to read(), which parses it, swaps the shared pointer and emits changed().
 * Messages that report a change lead to a queued refresh of the text.
 */
#include "FeatureSource.h"

#include "platform/PerApplication.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"

#include <algorithm>
#include <utility>

FeatureSource* FeatureSource::instance()
{
    return perApplication<FeatureSource>();
}

FeatureSource::FeatureSource(QObject* parent)
    : QObject(parent)
    , m_source(
          krt::dirs::localHalvaneHome() + "/features/features.json",
          [] { return krt::kcmc::value("FeatureConfig", "Url"); },
          [](const QByteArray& text) {
              return FeatureDocument(text).isWhole() ? QString() : "is incomplete or invalid";
          })
    , m_document(std::make_shared<FeatureDocument>())
{
    connect(&m_source, &KeptDocument::changed, this, &FeatureSource::read);
    connect(&m_source, &KeptDocument::ready, this, &FeatureSource::ready);
}

std::shared_ptr<const FeatureDocument> FeatureSource::document() const
{
    // Callers keep the document they got, even if read() replaces it meanwhile.
    const std::lock_guard lock(m_mutex);
    return m_document;
}

void FeatureSource::hear(const QList<KTessel::PendingMessage>& messages)
{
    const bool isNews =
        std::any_of(messages.begin(), messages.end(), [](const KTessel::PendingMessage& message) {
            const auto event = message.parameters.find("event");
            return event != message.parameters.end() && event->second == "features";
        });
    // Several add-ons can pass on the same message.
    if (isNews && !std::exchange(m_isRefreshing, true))
        QMetaObject::invokeMethod(
            this,
            [this] {
                // Reset before the refresh, so that a later message can queue another one.
                m_isRefreshing = false;
                m_source.refresh();
            },
            Qt::QueuedConnection);
}

void FeatureSource::read()
{
    // Parsed without the lock, so that other threads wait only for the swap.
    const auto document = std::make_shared<FeatureDocument>(m_source.text());
    {
        const std::lock_guard lock(m_mutex);
        m_document = document;
    }
    // Emitted after the mutex is released, because receivers call document(), which locks it
    // again.
    Q_EMIT changed();
}

#include "moc_FeatureSource.cpp"
