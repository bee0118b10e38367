#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

class KPlugin;
class QDomElement;
struct Attribute;

namespace pugi {
class xml_document;
}

// Every plug-in that this program can have: from the list that was downloaded for it, from the plug-in
// channel, from the installation and from the blacklist. There is one object for each name; versions that
// come later stand beside it until the program starts again. The plug-in manager owns the parser, and the
// parser owns the plug-ins. It lives on the GUI thread; plug-ins may be looked up by name from any thread.
class CORVANE_EXPORT KPluginListParser : public QObject
{
    Q_OBJECT

public:
    enum Result {
        HotUpgradeIsOff = 0,
        FileIsMissing = 1,
        FileIsUnreadable = 2,
        IsNoList = 3,
        IsForOtherProduct = 4,
        IsForOtherIndex = 5,
        IsForOtherInstallation = 6,
        ParsedFirst = 7,
        ParsedUpgrades = 8,
    };

    explicit KPluginListParser(QObject* parent = nullptr);
    ~KPluginListParser() override;

    // Whether the downloaded list is there.
    static bool isPluginListReady();
    static bool verifyPluginListFileExist(const QString& path);
    // Whether the user's settings keep new versions from being noticed while a program runs.
    static bool isHotUpgradeDisabled();

    // The index that told which lists are current when the ones here were unpacked. It is kept in the user's
    // settings; empty when this version of the product has none.
    static QString getIndexFileContent();
    static void saveIndexFileContent(const QString& content);
    // What an index says, or without one the index that is kept; 0 and empty where it doesn't tell.
    static int getIndexFileVersion(const QString& content = QString());
    static QString getIndexFileMd5(const QString& content = QString());

    // Reads the downloaded list: the first time all its plug-ins, later new versions only. Returns a Result.
    int initPluginList();
    int parserPluginListFile(const QString& path);
    int doPaser(const QDomElement& root);
    // The version of the index that the last list belonged to.
    int parsedIndexFileVersion() const;

    // What the plug-in channel brings, now and later. It has a while for that; then the list counts as ready
    // without it.
    void initPluginListV2();
    bool isPluginListV2Ready() const;
    // This program takes its turn in asking for a newer one.
    void startChannelRequest();

    // What the installation brings; once.
    void parselSetupPlugins();
    bool isSetupPlgLoadFinished() const;
    // Only the installed copy of these counts, whatever other lists say.
    void loadPluginsBlackList();
    void loadSetUpPlugins();

    KPlugin* getPlugin(const QString& name) const;
    KPlugin* getPluginByApiNamespace(const QString& apiNamespace) const;
    // The newest version that has come since the program started.
    KPlugin* getUpgradedPlugin(const QString& name) const;
    // By name, in their order.
    KPlugin* getPluginByIdx(int index) const;
    int count() const;
    // What the newest list says of a plug-in, also of one whose object is older.
    bool queryPluginCurrentAttr(const QString& name, const QString& key, QString* value) const;

    // Of any program's plug-ins; the folder is filled when there is one here.
    bool getPluginAttrByHost(const QString& host, const QString& name, Attribute* attribute,
                             QString* folder) const;
    // As the plug-in channel knows them; the list leaves out what it doesn't know.
    bool getChannelPluginAttr(const QString& host, const QString& name, Attribute* attribute);
    QList<Attribute> getChannelPluginAttrList(const QString& host, const QStringList& names);

    // The plug-ins end what they do, and no new ones come. Those that are there stay until the parser goes.
    void term();

Q_SIGNALS:
    // Another version of a plug-in has come; isFirst: there was none besides the current one.
    void upgradePluginFinished(const QString& name, bool isFirst);
    // Plug-ins were read; the text tells from where.
    void parserPluginListSucc(const QString& source);
    // A plug-in says which name spaces its pages' functions have: names with ";" between them.
    void checkPluginApiNamespaceAttr(const QString& namespaces, const QString& pluginName);
    // Once.
    void initV2Finished();

private:
    int doParse(std::unique_ptr<pugi::xml_document> list);
    void doFirstTimeParse(const QList<Attribute>& records);
    void doUpgradeParse(const QList<Attribute>& records);
    void doParsePluginElement(const std::shared_ptr<pugi::xml_document>& list) const;
    // Null, and nothing is left behind, when the plug-in can't be used or the parser is ending.
    KPlugin* create(const Attribute& record, bool allowFallback) const;
    void addPlugin2Cache(KPlugin* plugin);
    void takeInstalled(const QList<Attribute>& records);

    struct Private;
    const std::unique_ptr<Private> d;
};
