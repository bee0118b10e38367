#pragma once

#include "featureconfig/FeatureDocument.h"

#include "core/BackgroundTasks.h"
#include "runtime/threads/KAsyncTask.h"

#include <functional>
#include <memory>

// Puts one project's configuration where all programs of this user read it, unless another program has done
// so already, and with it the choice of modules for whom the attributes describe. On a pool thread.
class Publication : public corvane::KAsyncTask
{
public:
    Publication(std::shared_ptr<const FeatureDocument> document, qint64 projectId,
                const QVariantMap& attributes, const QString& hash, std::function<void()> finished);

    void doRun() override;
    void onRunComplete() override { m_finished(); }

private:
    bool isCurrent() const;
    void replace() const;
    QVariantMap data() const;
    QVariantMap choices() const;

    const std::shared_ptr<const FeatureDocument> m_document;
    const qint64 m_projectId;
    const FeatureDocument::Project m_project;
    const QVariantMap m_attributes;
    const QString m_hash; // names the attributes
    const std::function<void()> m_finished;
    const QString m_group;
};
