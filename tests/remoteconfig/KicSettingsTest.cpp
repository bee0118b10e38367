/*
 * Checks how switches are looked up, stored, announced between processes and logged. The helper
 * store() writes encrypted entries straight into krt::KCommonSettings, below a source group such
 * as "remote" or "user", and KicSettings has to read them with the key that the fixture has put
 * into the product file. All objects work on the same stored settings, so a value that one
 * KicSettings object writes is what another one reads, also in another process.
 */
#include "platform/krt/settings.h"
#include "services/remoteconfig/KicSettings.h"
#include "services/remoteconfig/switches/SwitchCipher.h"
#include "support/ChildProcess.h"
#include "support/EventLoopTest.h"
#include "support/FullDisk.h"
#include "support/ProductFile.h"

#include "platform/KernelEvent.h"
#include "platform/krt/dirs.h"
#include "runtime/database/KDB.h"

#include <sys/resource.h>

namespace {

// AES-256 takes exactly these 32 bytes. The product file and the direct calls of the cipher have
// to use the same key, or the stored names wouldn't be found.
const QByteArray Key = "0123456789abcdef0123456789abcdef";

class KicSettingsTest : public support::EventLoopTest
{
protected:
    // Stores the switch as the service that sends switches does.
    static void store(const QString& source, const QString& name, const QString& text)
    {
        krt::KCommonSettings settings;
        settings.beginGroup("kic/switch/" + source);
        // The value gets one more character before it is encrypted: "T" is stored as the encrypted
        // form of "Tx". The name is encrypted as it is.
        settings.setValue(KIC::encryptText(name, Key), KIC::encryptText(text + 'x', Key));
    }

private:
    // QCoreApplication keeps a reference to the count and uses the array for as long as it lives,
    // so both are members declared before it.
    int m_argumentCount = 1;
    char m_name[6] = "tests";
    char* m_arguments[2] = {m_name, nullptr};

protected:
    // Members are initialised in the order of their declaration, so the product file exists before
    // the application does. The comma drops the result of the write, and the member is simply
    // true.
    const bool m_hasProduct =
        (support::writeProductFile("[Value/SwitchSettings]\nKey=\"" + Key + "\"\n"), true);
    QCoreApplication application{m_argumentCount, m_arguments};
};

TEST_F(KicSettingsTest, WhatTheMakerHasPushedGoesFirst)
{
    store("remote", "pushed", "T");
    store("user", "pushed", "F");
    store("user", "chosen", "F");
    for (const char* const wrong : {"t", "TRUE", "", "1"})
        store("remote", QString("wrong") + wrong, wrong);

    KicSettings settings;
    EXPECT_TRUE(settings.querySwitch("pushed", false));
    EXPECT_FALSE(settings.querySwitch("chosen", true));
    // The default is true here, so this shows that none of these texts counts as "F".
    for (const char* const wrong : {"t", "TRUE", "", "1"})
        EXPECT_TRUE(settings.querySwitch(QString("wrong") + wrong, true)) << wrong;
    // "pushed" is on and "chosen" is off, so the second name decides.
    EXPECT_FALSE(settings.querySwitchWithType("pushed", "chosen", true));
    EXPECT_TRUE(settings.querySwitchWithType("pushed", "neither", true));
    EXPECT_TRUE(settings.setSwitch("chosen", "chosen too", true));
    // The default is false, so true can only be the value that the line above has stored.
    EXPECT_TRUE(settings.querySwitchWithType("chosen", "chosen too", false));
}

TEST_F(KicSettingsTest, ASwitchThatCantBeStoredStaysAsItIs)
{
    KicSettings settings;
    ASSERT_TRUE(settings.setSwitch("kept", true));
    {
        const support::FullDisk disk(20);
        EXPECT_FALSE(settings.setSwitch("kept", false));
    }
    // The disk has room again, as the FullDisk object lived only in the inner block. The default
    // is the opposite of the stored value, so a lost entry would show.
    EXPECT_TRUE(settings.querySwitch("kept", false));
}

TEST_F(KicSettingsTest, ProgramsHearWhenAnotherFlipsASwitch)
{
    // Made before the child process starts, so that both sides have the same event.
    platform::KernelEvent isWanted("another program flips it");
    const pid_t other = support::inProcess([&] {
        bool isDone = true;
        // After a wait that times out or a write that fails, && skips the rest, and the exit code
        // 1 reaches the last check of the test.
        for (const bool value : {false, true})
            isDone = isDone && isWanted.wait(120'000) && KicSettings().setSwitch("shared", value);
        return isDone ? 0 : 1;
    });
    KicSettings settings;
    int changes = 0;
    QObject::connect(&settings, &KicSettings::switchChange, [&] { ++changes; });
    // Nothing is stored yet, so the default comes back. The child flips nothing before the event
    // is set, so the connection is there in time for the first signal.
    EXPECT_TRUE(settings.querySwitch("shared", true));
    isWanted.set();
    ASSERT_TRUE(waitFor([&] { return changes == 1; }));
    EXPECT_FALSE(settings.querySwitch("shared", true));
    isWanted.set();
    ASSERT_TRUE(waitFor([&] { return changes == 2; }));
    EXPECT_TRUE(settings.querySwitch("shared", false));
    EXPECT_EQ(support::wait(other), 0);
}

TEST_F(KicSettingsTest, ReadsEachTimeIfTheSystemReportsNoChanges)
{
    EXPECT_FALSE(KicSettings().querySwitch("flipped", false));
    rlimit files;
    ASSERT_EQ(::getrlimit(RLIMIT_NOFILE, &files), 0);
    // Only the soft limit drops to zero. An ordinary process can't raise its hard limit again, so
    // that one has to stay for the later call to succeed.
    const rlimit none{0, files.rlim_max};
    ASSERT_EQ(::setrlimit(RLIMIT_NOFILE, &none), 0);
    // Made while the process can't open any new descriptor, so this object can't set up a watch
    // that needs one. It must then notice the entry that store() adds behind its back.
    KicSettings settings;
    ASSERT_EQ(::setrlimit(RLIMIT_NOFILE, &files), 0);
    EXPECT_FALSE(settings.querySwitch("flipped", false));
    store("user", "flipped", "T");
    EXPECT_TRUE(settings.querySwitch("flipped", false));
}

TEST_F(KicSettingsTest, TheFormCanBePlainAndStaysSo)
{
    store("user", "kic.settingsencrypt", "F");
    // The second round uses a new object, after the first has already written a switch. Both must
    // store a bare "T" under a readable name, without the added character.
    for (int i = 0; i < 2; ++i) {
        KicSettings settings;
        EXPECT_TRUE(settings.setSwitch("plain" + QString::number(i), true));
        EXPECT_EQ(krt::KCommonSettings().value("kic/switch/user/plain" + QString::number(i)), "T");
    }
}

TEST_F(KicSettingsTest, WritesDownWhatItDoesWhenAsked)
{
    store("user", "kic.settingslog", "T");
    KicSettings().setSwitch("it's", true);
    const QString path = krt::dirs::halvaneHome() + QString("/kicsettingslog_%1.db").arg(::getpid());
    corvane::KDB database;
    ASSERT_TRUE(database.open(path, false));
    int count = 0;
    // The name contains an apostrophe, which would end a string in SQL. It has to arrive
    // unchanged, and the text ends with a space.
    EXPECT_TRUE(database.getCount("EVENT", count, "DATA = ?", {"KIC::SettingsImpl::setSwitch it's true "}));
    EXPECT_EQ(count, 1);
}

TEST(SwitchCipher, IsTheOneThatProgramsShare)
{
    // The expected text is the output of "openssl enc -aes-256-ecb".
    EXPECT_EQ(KIC::encryptText("cloudSync", Key), "wZFzX/0/h/ojSXO9IEwKfA==");
    // The "ä" takes two bytes in UTF-8, so these 15 characters fill one block of 16 bytes and the
    // padding needs a second block.
    EXPECT_EQ(KIC::decryptText(KIC::encryptText(QString::fromUtf8("sixteen bytes ä"), Key), Key),
              QString::fromUtf8("sixteen bytes ä"));
    // Neither function reports an error in another way: text that can't be decrypted and a key of
    // the wrong length both give an empty string.
    EXPECT_EQ(KIC::decryptText("nonsense", Key), "");
    EXPECT_EQ(KIC::encryptText("text", "short"), "");
}

} // namespace
