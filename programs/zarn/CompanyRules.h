#pragma once

#include <QFileSystemWatcher>
#include <QJsonObject>
#include <QObject>

class CloudService;

// Writes the company's rules (../CompanyRulesFile.h) for the user who is signed in to the settings where
// programs read them, and notifies the programs.
class CompanyRules : public QObject
{
    Q_OBJECT

public:
    explicit CompanyRules(CloudService& service);

    // Reads the file again. Also notifies programs if only the user has changed.
    void apply();

private:
    void writeForUser(const QJsonObject& rules) const;
    void tellPrograms(const QJsonObject& rules) const;

    CloudService& m_service;
    QFileSystemWatcher m_watcher;
};
