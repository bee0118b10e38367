#pragma once

#include <QFileSystemWatcher>
#include <QJsonObject>
#include <QObject>

class CloudService;

// Writes the rules of the signed-in user's company, see ../CompanyRulesFile.h, to the place where programs
// read them, and notifies the programs.
class CompanyRules : public QObject
{
    Q_OBJECT

public:
    explicit CompanyRules(CloudService& service);

    // Reads the file again. Notifies programs even if the file is unchanged, because another user may be
    // signed in.
    void apply();

private:
    void writeForUser(const QJsonObject& rules) const;
    void tellPrograms(const QJsonObject& rules) const;

    CloudService& m_service;
    QFileSystemWatcher m_watcher;
};
