#include "desktop/AssociationService.h"
#include "desktop/KFileAssoHelper.h"
#include "desktop/MavFileAssoHelper.h"
#include "platform/LocalPipe.h"
#include "platform/Settings.h"
#include "platform/krt/dirs.h"
#include "support/Files.h"
#include "support/HostTest.h"
#include "support/ProductFile.h"

#include <QDir>
#include <QStandardPaths>
#include <QtEndian>

#include <thread>

#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

using namespace corvane;

namespace {

const QString applications()
{
    return QStandardPaths::writableLocation(QStandardPaths::ApplicationsLocation);
}

// Replies to one request with the test's bytes, and records the request.
class Service
{
public:
    explicit Service(const QByteArray& answer)
    {
        const QByteArray path = QFile::encodeName(platform::pipePath("LdpLpcPort"));
        QDir().mkpath(QFileInfo(QFile::decodeName(path)).path());
        sockaddr_un address{};
        address.sun_family = AF_UNIX;
        qstrncpy(address.sun_path, path.constData(), sizeof address.sun_path);
        m_listener = ::socket(AF_UNIX, SOCK_STREAM, 0);
        EXPECT_EQ(::bind(m_listener, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        ::listen(m_listener, 1);
        m_thread = std::thread([this, answer] {
            const int client = ::accept(m_listener, nullptr, nullptr);
            char part[512];
            for (ssize_t size; (size = ::read(client, part, sizeof part)) > 0;)
                question.append(part, int(size));
            EXPECT_EQ(::send(client, answer.constData(), size_t(answer.size()), MSG_NOSIGNAL), answer.size());
            ::close(client);
        });
    }
    ~Service()
    {
        m_thread.join();
        ::close(m_listener);
        QFile::remove(platform::pipePath("LdpLpcPort"));
    }

    QByteArray question;

private:
    int m_listener = -1;
    std::thread m_thread;
};

QByteArray answerWith(const QString& text, quint16 place = 16, quint32 status = 0)
{
    QByteArray answer(296, '\0');
    qToLittleEndian(status, answer.data() + 4);
    qToLittleEndian(place, answer.data() + 12);
    qToLittleEndian(quint32(2 * (text.size() + 1)), answer.data() + 16);
    for (int i = 0; i < text.size(); ++i)
        qToLittleEndian(text[i].unicode(), answer.data() + 20 + 2 * i);
    return answer;
}

} // namespace

TEST(FileAssociations, AreTheDesktopsOwn)
{
    support::writeFile(
        applications() + "/writer.desktop",
        "[Desktop Entry]\nType=Application\nExec=true\nX-Corvane-ProgIds=VEK.RTF.6;KVEK.PDF.9;\n");
    support::writeFile(
        QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + "/mimeapps.list",
        "[Default Applications]\napplication/rtf=writer.desktop\napplication/pdf=writer.desktop\n");
    bool is = false;
    EXPECT_TRUE(KFileAssoHelper::isValidProgId(L"vek.rtf.6", is) && is);
    EXPECT_FALSE(KFileAssoHelper::isValidProgId(L"Word.RTF.8", is) || is);
    EXPECT_TRUE(KFileAssoHelper::isExtAssoProgId(L".rtf", L"vek.rtf.6", is) && is);
    EXPECT_TRUE(KFileAssoHelper::isExtAssoProgId(L".rtf", L"Word.RTF.8", is) && !is);
    EXPECT_FALSE(KFileAssoHelper::isExtAssoProgId(L".docx", L"VEK.Docx.6", is));

    QString failed;
    EXPECT_TRUE(MavFileAssoHelper::isFileAsso(0, &failed));
    EXPECT_FALSE(MavFileAssoHelper::isFileAsso(MavFileAssoHelper::Writer, &failed));
    EXPECT_EQ(failed, ".doc") << "the first by its letters";
    EXPECT_EQ(MavFileAssoHelper::getPdfAssocType(), 0);
    EXPECT_TRUE(MavFileAssoHelper::isFileAsso(MavFileAssoHelper::Pdf, &failed));
}

TEST(FileAssociations, OfTheMachineShowTheSuitesIcons)
{
    support::writeProductFile("[Support]\nSystemIntegration=true\n");
    QString failed;
    EXPECT_FALSE(MavFileAssoHelper::isFileAsso(MavFileAssoHelper::Presentation, &failed));
    EXPECT_EQ(failed, "");
    for (const char* id :
         {"PowerPoint.SlideShow.8", "PowerPoint.SlideShow.12", "PowerPoint.Show.8", "PowerPoint.Show.12",
          "PowerPoint.Slide.8", "PowerPoint.Template.8", "PowerPoint.Template.12"})
        platform::Settings(QString("HKEY_CURRENT_USER\\Software\\Classes\\%1\\DefaultIcon").arg(id))
            .setValue(".", krt::dirs::resources("VEKOFFICEICON.dll") + ",3");
    EXPECT_FALSE(MavFileAssoHelper::isFileAsso(MavFileAssoHelper::Presentation, &failed));
    EXPECT_EQ(failed, ".orvo") << "by then it asks who opens them";
}

TEST(FileAssociations, AreChangedByAnAddOn)
{
    const QString path = QDir::tempPath() + "/associations";
    const std::wstring file = path.toStdWString();
    KFileAssoHelper::callLdpManagerFunc("remember", {file, L".pdf"});
    KFileAssoHelper::callLdpManagerFunc("forget", {file, L"no such function"});
    KFileAssoHelper::callLdpManagerFunc("remember", {file, L"too", L"many", L"texts"});
    EXPECT_EQ(support::contentOf(path), ".pdf\n");
}

TEST(AssociationService, SpeaksTheServicesOwnWords)
{
    {
        const Service service(answerWith("kvek.pdf.9"));
        EXPECT_EQ(MavFileAssoHelper::getPdfAssocType(), 2);
    }
    {
        Service service(answerWith("Other.Pdf"));
        EXPECT_EQ(MavFileAssoHelper::getPdfAssocType(), 1);
        while (service.question.size() < 296)
            std::this_thread::yield();
        EXPECT_EQ(service.question.left(32).toHex(' '), "04 00 00 00 00 00 00 00 01 00 00 00 10 00 00 00 0a "
                                                        "00 00 00 2e 00 70 00 64 00 66 00 00 00 00 00");
    }
    for (const QByteArray& answer : {answerWith("KVEK.PDF.9", 290), answerWith("KVEK.PDF.9", 16, 5),
                                     QByteArray("short"), QByteArray(400, 'x')}) {
        const Service service(answer);
        EXPECT_EQ(MavFileAssoHelper::getPdfAssocType(), 0);
    }
    {
        const Service service(QByteArray(8, '\0'));
        EXPECT_TRUE(MavFileAssoHelper::lockPdfAssoc());
    }
    EXPECT_FALSE(ldpLpcLookupEx(QString(138, 'x')));
    EXPECT_FALSE(MavFileAssoHelper::lockPdfAssoc()) << "nobody is there";
}
