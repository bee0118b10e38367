#pragma once

#include <QMap>
#include <QString>

// The team whose folder the file dialog shows, and whether its documents may only be saved in secured
// formats. Unknown numbers are -1.
struct FileDialogTeam
{
    bool isSecurityOn = false;
    int isCorpSpecial = -1; // 1 if the folder holds a company's own documents, otherwise 0
    qint64 groupId = -1;
    qint64 companyId = -1;
    QString groupName;
};

// Lets a program with its own cloud page take part in the file dialog. Owned by the program. Functions that
// return a number return 0 for "no", also for names that the page doesn't know.
class IFileDialogHostEx
{
public:
    using SecuritySettings = QMap<QString, qint64>;

    virtual ~IFileDialogHostEx() = default;

    // Called when the user clicks "Encrypt". Set `result` to a value other than 0 to close the dialog; the
    // program must then save the encrypted document itself.
    virtual void onEncryptFile(int* result) = 0;
    // Returns whether "Encrypt" leaves only formats of encrypted documents to choose from.
    virtual int pageCondition() = 0;
    // Stores the group's security settings in `settings`. Its documents must be secured if "switch_state" is
    // 1.
    virtual int queryPageState(qint64 groupId, SecuritySettings* settings) = 0;
    // Called before a document is saved in a team whose documents must be secured. The result is ignored.
    virtual int pageHasItem(const SecuritySettings& settings) = 0;
    // Called before a document is saved, unless its team's documents must be secured.
    virtual void refreshPage() = 0;
    // Called before a document is saved, with the team to which the folder belongs.
    virtual void notifyPage(const FileDialogTeam& team) = 0;
    // Called when the user chooses a place that only the program offers, such as "Education".
    virtual int pageValue(const QString& name) = 0;
    // Returns whether the program offers the place, such as "Education".
    virtual int queryPage(const QString& name) = 0;
};
