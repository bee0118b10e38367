#pragma once

#include <QString>

namespace corvane {

// As a page names it.
struct CloudFile
{
    QString id;
    QString name;
    QString origin;
    QString groupId;
    QString historyId;
};

// In one of the suite's programs, if one edits such files. Both answer whether something was started.
bool openFileByMav(const CloudFile& file);
// In a page of the suite's shell.
bool openOnlineFile(const CloudFile& file);

} // namespace corvane
