#pragma once

#include <QMap>
#include <QString>

// Of the team whose folder the file dialog shows: whether its documents may only be saved in secured formats.
// -1 stands for what isn't known.
struct FileDialogTeam
{
    bool isSecurityOn = false;
    int isCorpSpecial = -1; // the folder of a company's own documents
    qint64 groupId = -1;
    qint64 companyId = -1;
    QString groupName;
};

// The program that has its cloud page in the file dialog implements it, and owns it. Numbers answer as a yes
// or no, 0 also for what the page doesn't know.
class IFileDialogHostEx
{
public:
    using SecuritySettings = QMap<QString, qint64>;

    virtual ~IFileDialogHostEx() = default;

    // Not 0 ends the dialog: the program saves the encrypted document by itself.
    virtual void onEncryptFile(int* result) = 0;
    virtual int pageCondition() = 0;
    // Whether documents of the group are secured: "switch_state" is 1 then.
    virtual int queryPageState(qint64 groupId, SecuritySettings* settings) = 0;
    virtual int pageHasItem(const SecuritySettings& settings) = 0;
    virtual void refreshPage() = 0;
    virtual void notifyPage(const FileDialogTeam& team) = 0;
    // The person has chosen something that only the program offers, such as "Education".
    virtual int pageValue(const QString& name) = 0;
    // Whether it offers that.
    virtual int queryPage(const QString& name) = 0;
};
