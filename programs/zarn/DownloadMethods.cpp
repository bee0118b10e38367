#include "CloudService.h"
#include "Drive.h"

#include <QFileInfo>

// The method that programs call before they open a cloud file. Nothing is downloaded, because the cloud's
// files are on this machine. All programs are notified of the file's folder.

using namespace vek::zarn;

namespace {

enum Code { Success, NotFound };
enum Status { Running = 2, Done = 6 };

} // namespace

void addDownloadMethods(CloudService& service)
{
    service.methods.add<DownloadCloudFileArg, DownloadCloudFileResult>(
        "downloadFileFromCloud", [&service](const DownloadCloudFileArg& argument,
                                            const Methods::Answer<DownloadCloudFileResult>& answer) {
            const DriveItem item = drive::itemOf(QString::fromStdString(argument.fileid));
            const bool exists = QFileInfo(item.path).isFile();
            DownloadCloudFileResult result;
            result.fileId = argument.fileid;
            result.code = exists ? Success : NotFound;
            result.status = exists ? Running : 0;
            answer(result);
            if (!exists)
                return;
            service.everybody().broadcast([](CloudClientCobClient*) {},
                                          {{"type", "recentFileState"},
                                           {"fileId", argument.fileid},
                                           {"status", std::to_string(Done)},
                                           {"progress", "100"},
                                           {"folder", drive::folderToOpen(item).toStdString()}});
        });
}
