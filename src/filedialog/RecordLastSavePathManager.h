#pragma once

#include "platform/Export.h"

#include <QObject>

namespace vek::zarn {
class CloudItemResult;
}

// Remembers where a person saved last, on this machine or in the cloud: the cloud is asked what it knows of
// the folder, which may take longer than the dialog lives. It goes when it is done.
class CORVANE_EXPORT RecordLastSavePathManager : public QObject
{
    Q_OBJECT

public:
    explicit RecordLastSavePathManager(QObject* parent);

    void requestCloudItemInfo(const QString& path, bool viaCloud);

Q_SIGNALS:
    void sigRecordSaved();

private Q_SLOTS:
    // The cloud service's answer finds it by its name.
    void onGetCloudItemInfo(bool ok, const QString& callId, const vek::zarn::CloudItemResult& item);

private:
    void saveLocalRecord() const;

    const QString m_userId;
    QString m_path;
};
