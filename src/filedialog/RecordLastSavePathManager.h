#pragma once

#include "platform/Export.h"

#include <QObject>

namespace vek::zarn {
class CloudItemResult;
}

// Records a folder in which a document was saved, so that the suite's other programs can offer it. Outlives
// the dialog, because the cloud service may answer late, and deletes itself when it has finished.
class CORVANE_TEST_EXPORT RecordLastSavePathManager : public QObject
{
    Q_OBJECT

public:
    explicit RecordLastSavePathManager(QObject* parent);

    // Records the folder. If viaCloud is true, `path` is a cloud folder's copy on this machine, and the cloud
    // service is asked which folder that is.
    void requestCloudItemInfo(const QString& path, bool viaCloud);

Q_SIGNALS:
    // Emitted when the folder has been recorded or can't be recorded.
    void sigRecordSaved();

private Q_SLOTS:
    // Called by name when the cloud service answers.
    void onGetCloudItemInfo(bool ok, const QString& callId, const vek::zarn::CloudItemResult& item);

private:
    void saveLocalRecord() const;

    const QString m_userId;
    QString m_path;
};
