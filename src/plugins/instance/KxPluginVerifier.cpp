#include "plugins/instance/KxPluginVerifier.h"

#include "core/ProgramStart.h"
#include "platform/krt/kcmc.h"
#include "plugins/instance/KSignature.h"
#include "plugins/instance/LibraryList.h"
#include "runtime/KPreReadImages.h"
#include "runtime/KxLoggerLite.h"

#include <QLibrary>

namespace {

// How a library was verified, as numbered in the log.
enum Reason { Skipped = 2, Signature = 3, List = 4 };

struct Verdict
{
    bool isPassed;
    Reason reason;
};

Verdict verdictOn(const QString& path, bool allowList)
{
    if (krt::kcmc::support("SkipSetupPluginVerifier"))
        return {true, Skipped};
    if (KSignature::verifyFile(path, KSignature::packageKey(), KSignature::PackageLength))
        return {true, Signature};
    return allowList ? Verdict{isInLibraryList(path), List} : Verdict{false, Signature};
}

} // namespace

KxPluginVerifier::KxPluginVerifier(const QString& filePath, bool allowList)
    : m_filePath(filePath)
    , m_allowList(allowList)
    , m_hasProgramStarted(corvane::hasProgramStarted())
{}

bool KxPluginVerifier::isGenuine(const QString& filePath)
{
    return verdictOn(filePath, true).isPassed;
}

void KxPluginVerifier::run()
{
    KxLoggerLite::writeInfo("kpluginmgr",
                            QString("KWinPluginVerifierPrivate::run.verify file path:%1,bThreadTiming:%2")
                                .arg(m_filePath)
                                .arg(int(m_hasProgramStarted)));
    const Verdict verdict = verdictOn(m_filePath, m_allowList);
    KxLoggerLite::writeInfo("kpluginmgr", QString("verify file: %1 result:%2 reason:%3")
                                              .arg(m_filePath)
                                              .arg(int(verdict.isPassed))
                                              .arg(verdict.reason));
    if (verdict.isPassed && QLibrary::isLibrary(m_filePath))
        KPreReadImages::recordPrereadTime(m_filePath.toStdWString().c_str());
    Q_EMIT onVerified(verdict.isPassed, m_filePath);
}

#include "moc_KxPluginVerifier.cpp"
