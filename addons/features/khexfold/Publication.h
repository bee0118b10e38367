#pragma once

#include "featureconfig/FeatureDocument.h"

#include "core/BackgroundTasks.h"
#include "runtime/threads/KAsyncTask.h"

#include <functional>
#include <memory>

// Writes a project's configuration, and the modules that apply to the attributes, to the place where all
// programs of the user read them. Does nothing if another program has already done so. Runs on a thread of a
// pool.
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
    const QString m_hash; // identifies the attributes
    const std::function<void()> m_finished;
    const QString m_group;
};
