#pragma once

#include <QFileSystemWatcher>
#include <QJsonObject>
#include <QObject>

class CloudService;

// Writes the rules of the company (../CompanyRulesFile.h) to where programs read them, for the user who is signed
// in, and tells them.
class CompanyRules : public QObject
{
    Q_OBJECT

public:
    explicit CompanyRules(CloudService& service);

    // Reads the file again; programs hear of it also when it says the same to another user.
    void apply();

private:
    void writeForUser(const QJsonObject& rules) const;
    void tellPrograms(const QJsonObject& rules) const;

    CloudService& m_service;
    QFileSystemWatcher m_watcher;
};
