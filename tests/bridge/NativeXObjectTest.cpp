/*
 * Checks objects that a native library provides to pages, run either in this process or in a
 * separate one. install() copies a library into place and writes its configuration; create() then
 * asks for an object by name and keeps the status and the error. The helpers look up member ids by
 * name through GetMembers(), as a page would, and call the object with them. Further tests cover
 * file permissions and the question to the user after a crash.
 */
#include "platform/kbase/xo_comptr.h"
#include "platform/krt/dirs.h"
#include "support/Files.h"
#include "support/HostTest.h"
#include "web/bridge/jscore/KJCExtentionObjBase.h"
#include "web/bridge/nativex/CreateNativeXObject.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSExtentionObject.h"
#include "web/engine/host/IJSPropertyList.h"

#include <QFile>
#include <QMessageBox>
#include <QPushButton>
#include <QTimer>

namespace {

using Object = kbase::xo_comptr<IJSExtentionObject>;

// Records the members that a page would see.
class Members final : public IJSPropertyList, public IJSMember
{
public:
    IJSMember* AddMember(const QString& name, Kind kind, qint32 id, quint32) override
    {
        ids[name] = id;
        all << name + ' ' + QString::number(kind);
        // The recorder is its own member object. Parameters and result types are appended to the
        // latest entry, so a member must be described completely before the next is added. "add 0
        // = 3 8" means kind 0, result type 3 and one parameter of type 8.
        return this;
    }
    void AddParameter(VARTYPE type, const QString&, Need) override
    {
        all.back() += ' ' + QString::number(type);
    }
    void SetResultType(VARTYPE type) override { all.back() += " = " + QString::number(type); }
    void SetResultClass(const QString&) override {}

    QMap<QString, qint32> ids;
    QStringList all;
};

class NativeXObject : public support::HostTest
{
protected:
    // Installs the library under its name.
    void install(const QByteArray& values, const QString& original = WORDCOUNT)
    {
        const QString folder = krt::dirs::halvaneHome() + "/vek/jsaddons/binary";
        QDir().mkpath(folder);
        // QFile::copy() doesn't overwrite, so a library from an earlier install has to go first.
        QFile::remove(library);
        ASSERT_TRUE(QFile::copy(original, library));
        // Only the owner may write the file. With write access for the group or others, creating
        // the object would be refused.
        QFile::setPermissions(library, QFile::ReadOwner | QFile::WriteOwner);
        support::writeFile(configuration, "[wordcount]\npath=" + library.toUtf8() + '\n' + values);
    }
    // Creates the object as for a page with permission.
    Object create(const QString& name = "wordcount")
    {
        KJSVariant result;
        error.Clear();
        status = CreateNativeXObject(name, {}, result, error);
        return Object(static_cast<IJSExtentionObject*>(result.toUnknown()));
    }
    QString call(const Object& object, const QString& member, KJSVariantList arguments = {})
    {
        KJSVariant result, error;
        const HRESULT status = object->Invoke({}, membersOf(object).ids[member],
                                              {arguments.size(), arguments.data()}, &result, &error);
        return status == S_OK ? fromBSTR(result.toBSTR()) : "failed";
    }
    QString get(const Object& object, const QString& member)
    {
        KJSVariant result;
        const HRESULT status = object->GetProperty({}, membersOf(object).ids[member], &result);
        return status == S_OK ? fromBSTR(result.toBSTR()) : "failed";
    }
    static Members membersOf(const Object& object)
    {
        Members members;
        object->GetMembers({}, &members);
        return members;
    }
    static KJSVariant text(const char16_t* text)
    {
        KJSVariant value;
        value.setString(text, unsigned(std::char_traits<char16_t>::length(text)));
        return value;
    }
    static KJSVariant valueOf(const Object& object)
    {
        KJSVariant value;
        value.type = VT_UNKNOWN;
        // Copying the pointer adds a reference, and detach() hands it over to the variant. The
        // caller's object keeps its own.
        value.object = Object(object).detach();
        return value;
    }

    const QString library = krt::dirs::halvaneHome() + QString::fromUtf8("/vek/jsaddons/binary/wörter.so");
    const QString configuration = krt::dirs::halvaneHome() + "/vek/jsaddons/binary/VEKNativeX.conf";
    HRESULT status = S_OK;
    KJSVariant error;
};

// The parameter is true for a library in this process and false for one in another process. Both
// must behave alike to a page.
class NativeXObjectIn : public NativeXObject, public testing::WithParamInterface<bool>
{};

TEST_P(NativeXObjectIn, ServesPages)
{
    install(GetParam() ? "inproc=true\n" : "");
    // The second name is an old path with an extension. It is reduced to "wordcount" and leads to
    // the same class.
    const Object first = create(), second = create("C:\\old\\wordcount.dll");
    ASSERT_TRUE(first && second);
    EXPECT_EQ(first->GetClassId(), second->GetClassId());
    EXPECT_EQ(membersOf(first).all, QStringList({"add 0 = 3 8", "addAll 0 = 3 13", "copy 0 = 13",
                                                 "count 1 = 3", "shortest 2 = 3 3", "process 1 = 3"}));
    // The library reports the id of the process it runs in, which must be ours exactly when the
    // parameter is true.
    EXPECT_EQ(get(first, "process") == QString::number(application.applicationPid()), GetParam());

    EXPECT_EQ(call(first, "add", {text(u"Übung macht den Meister.")}), "4");
    KJSVariant shortest = text(u"6");
    EXPECT_EQ(first->PutProperty({}, membersOf(first).ids["shortest"], shortest), S_OK);
    EXPECT_EQ(get(first, "shortest"), "6");
    // With shortest at 6, just "Meister" with its 7 letters is counted, as the other words have 5,
    // 5 and 3. The total rises from 4 to 5.
    EXPECT_EQ(call(first, "add", {text(u"Übung macht den Meister.")}), "5");
    // second has counted nothing so far, so its total becomes that of first.
    EXPECT_EQ(call(second, "addAll", {valueOf(first)}), "5");

    // A returned copy is independent of its original.
    KJSVariant result, none;
    ASSERT_EQ(first->Invoke({}, membersOf(first).ids["copy"], {}, &result, &none), S_OK);
    const Object copy(static_cast<IJSExtentionObject*>(result.toUnknown()));
    // The copy starts with the total of 5 and reaches 6, while the original stays at 5.
    EXPECT_EQ(call(copy, "add", {text(u"Meister")}), "6");
    EXPECT_EQ(get(first, "count"), "5");
}

TEST_P(NativeXObjectIn, RejectsObjectsOfOtherKinds)
{
    // An object of another kind, whose bound value a page could choose.
    class Foreign : public KJCExtentionObjBase
    {
    public:
        qint32 GetClassId() override { return 1; }
        HRESULT GetMembers(const JSContextEnv&, IJSPropertyList*) override { return S_OK; }
        HRESULT GetProperty(const JSContextEnv&, qint32, KJSVariant*) override { return E_FAIL; }
        HRESULT PutProperty(const JSContextEnv&, qint32, const KJSVariant&) override { return E_FAIL; }
        HRESULT Invoke(const JSContextEnv&, qint32, const JSApiArguments&, KJSVariant*, KJSVariant*) override
        {
            return E_FAIL;
        }
    };
    install(GetParam() ? "inproc=true\n" : "");
    const Object object = create();
    ASSERT_TRUE(object);
    const Object foreign(kbase::create<Foreign>().get());
    // foreign now carries the bound value of a genuine object, so that value can't be what tells
    // the two kinds apart.
    foreign->SetBindValue(object->GetBindValue());
    EXPECT_EQ(call(object, "addAll", {valueOf(foreign)}), "failed");
    EXPECT_EQ(call(object, "addAll"), "failed");
    EXPECT_EQ(object->GetProperty({}, 99, &error), E_FAIL);
    // The failed calls must not have changed the total.
    EXPECT_EQ(get(object, "count"), "0");
}

INSTANTIATE_TEST_SUITE_P(Processes, NativeXObjectIn, testing::Bool(),
                         [](const auto& info) { return info.param ? "ThisOne" : "AnotherOne"; });

TEST_F(NativeXObject, IsNotCreatedIfOthersCanWriteTheLibrary)
{
    install("inproc=true\n");
    for (const char16_t* name : {u"", u"..", u"other"}) {
        EXPECT_FALSE(create(QString::fromUtf16(name))) << QString::fromUtf16(name).toStdString();
        EXPECT_EQ(status, E_FAIL);
        EXPECT_EQ(fromBSTR(error.toBSTR()), "Load dll fail! Please check the dll path.");
    }
    // The object can be created at first, which shows that the refusals below come from the
    // permissions alone.
    EXPECT_TRUE(create());

    const auto own = QFile::permissions(library);
    for (const auto foreign : {QFile::WriteGroup, QFile::WriteOther}) {
        QFile::setPermissions(library, own | foreign);
        EXPECT_FALSE(create());
    }
    QFile::setPermissions(library, own);
    const QString folder = QFileInfo(library).path();
    // The library's own permissions are restored by now. Whoever can write to the folder could
    // still replace the file in it, so the folder is checked too.
    QFile::setPermissions(folder, QFile::permissions(folder) | QFile::WriteOther);
    EXPECT_FALSE(create());
}

TEST_F(NativeXObject, IsOnlyMadeAfterACrashWhenTheUserAgrees)
{
    const auto answer = [&](QMessageBox::StandardButton button) {
        // create() blocks while the question is open, so the click is queued beforehand and runs
        // in the box's event loop.
        QTimer::singleShot(0, &application, [=] {
            const auto box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget());
            ASSERT_TRUE(box);
            EXPECT_TRUE(box->text().startsWith(library));
            box->button(button)->click();
        });
        return create();
    };
    const auto refuseAndAgree = [&] {
        // A refusal creates nothing and sets a shorter message than a library that can't be found.
        // It isn't final, because the next attempt asks again.
        EXPECT_FALSE(answer(QMessageBox::No));
        EXPECT_EQ(fromBSTR(error.toBSTR()), "Load dll fail!");
        EXPECT_TRUE(answer(QMessageBox::Yes));
        // The user isn't asked again. The stored path contains an "ö" and must still match.
        EXPECT_TRUE(create());
    };
    install("inproc=true\ncrash=true\n");
    refuseAndAgree();

    // The process that runs libraries records which of them has crashed it.
    install("", CRASHING);
    EXPECT_FALSE(create());
    // Putting the working library back doesn't clear the recorded crash: the user still has to
    // agree.
    install("");
    refuseAndAgree();
}

} // namespace
