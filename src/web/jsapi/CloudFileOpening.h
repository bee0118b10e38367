#pragma once

#include <QString>

namespace corvane {

// A file in the cloud, as a page names it.
struct CloudFile
{
    QString id;
    QString name;
    QString origin;
    QString groupId;
    QString historyId;
};

// Opens the file in a program of the suite. Returns false if no program opens such files or it can't be
// started.
bool openFileByMav(const CloudFile& file);
// Opens the file in a page of the suite's shell. Returns false if there is no page for such files or the
// shell can't be started.
bool openOnlineFile(const CloudFile& file);

} // namespace corvane
