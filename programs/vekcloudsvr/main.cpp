// The process that runs native libraries for pages, so that a crash doesn't affect programs of the suite.
// They start it as "vekcloudsvr /nativex SERVICE". It ends after the last of them.

#include "LibraryCall.h"
#include "NativeXService.h"

#include <QCoreApplication>

int main(int argumentCount, char** arguments)
{
    QCoreApplication application(argumentCount, arguments);
    const QStringList options = application.arguments();
    if (options.size() != 3 || options[1] != "/nativex" || options[2].isEmpty())
        return 1;
    LibraryCall::followCrashes();
    NativeXService service(options[2]);
    return service.start() ? QCoreApplication::exec() : 1;
}
