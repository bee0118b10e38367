#pragma once

#include "platform/Export.h"
#include "platform/XmlText.h"

#include <QObject>

#include <memory>

class KPlugin;
struct Attribute;

// All plug-ins that this program can use: from the downloaded list, the plug-in channel, the installation and
// the blacklist. There is one object for each name; newer versions are stored separately until the program
// restarts. Owned by the plug-in manager, and owns the plug-ins. GUI thread only, except that plug-ins can be
// looked up by name from any thread.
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

    // Returns whether the downloaded list exists.
    static bool isPluginListReady();
    static bool verifyPluginListFileExist(const QString& path);
    // Returns whether the user's settings disable the detection of new versions while a program runs.
    static bool isHotUpgradeDisabled();

    // Returns the index that belongs to the unpacked lists. It is stored in the user's settings; empty if
    // there is none for this version of the product.
    static QString getIndexFileContent();
    static void saveIndexFileContent(const QString& content);
    // Returns the version number in an index, by default the stored one, or 0 if it has none.
    static int getIndexFileVersion(const QString& content = QString());
    // Returns the digest in an index, by default the stored one, or an empty string if it has none.
    static QString getIndexFileMd5(const QString& content = QString());

    // Reads the downloaded list. The first call adds all its plug-ins, later calls only new versions. Returns
    // a Result.
    int initPluginList();
    int parserPluginListFile(const QString& path);
    // Reads a list from its text. Returns a Result.
    int doPaser(const QByteArray& text);
    // Reads a list from a QDomElement. Returns a Result.
    template<typename DomElement>
    int doPaser(const DomElement& root)
    {
        return doPaser(platform::xml::textOf(root));
    }
    // Returns the version of the index that the last list belonged to.
    int parsedIndexFileVersion() const;

    // Starts to add the plug-ins of the plug-in channel. If the channel doesn't provide any within a certain
    // time, its list is regarded as ready anyway.
    void initPluginListV2();
    bool isPluginListV2Ready() const;
    // Lets this program take part in requesting newer data for the plug-in channel.
    void startChannelRequest();

    // Adds the plug-ins that the installation contains. Call once.
    void parselSetupPlugins();
    bool isSetupPlgLoadFinished() const;
    // Adds the blacklisted plug-ins. Only their installed copies are used, whatever other lists contain.
    void loadPluginsBlackList();
    void loadSetUpPlugins();

    KPlugin* getPlugin(const QString& name) const;
    KPlugin* getPluginByApiNamespace(const QString& apiNamespace) const;
    // Returns the newest version that has been added since the program started, or null if there is none.
    KPlugin* getUpgradedPlugin(const QString& name) const;
    // Returns the plug-in at `index` in the order of names.
    KPlugin* getPluginByIdx(int index) const;
    int count() const;
    // Reads a value of a plug-in from the newest list, even if the plug-in's object is of an older version.
    bool queryPluginCurrentAttr(const QString& name, const QString& key, QString* value) const;

    // Reads the record of any program's plug-in. Sets `folder` if the plug-in has a copy on this machine.
    bool getPluginAttrByHost(const QString& host, const QString& name, Attribute* attribute,
                             QString* folder) const;
    // Reads the record of a plug-in from the plug-in channel. Returns false if the channel doesn't have it.
    bool getChannelPluginAttr(const QString& host, const QString& name, Attribute* attribute);
    // Returns the records of those plug-ins that the plug-in channel has.
    QList<Attribute> getChannelPluginAttrList(const QString& host, const QStringList& names);

    // Stops the plug-ins' work and adds no more plug-ins. The plug-ins are deleted with the parser.
    void term();

Q_SIGNALS:
    // Emitted when another version of a plug-in has been added. isFirst is true if it is the first one
    // besides the current version.
    void upgradePluginFinished(const QString& name, bool isFirst);
    // Emitted when plug-ins have been read. `source` is the name of their list.
    void parserPluginListSucc(const QString& source);
    // Emitted when a plug-in declares the namespaces of its functions for pages, separated by ";".
    void checkPluginApiNamespaceAttr(const QString& namespaces, const QString& pluginName);
    // Emitted once, when the list of the plug-in channel is ready.
    void initV2Finished();

private:
    int doParse(std::unique_ptr<pugi::xml_document> list);
    void doFirstTimeParse(const QList<Attribute>& records);
    void doUpgradeParse(const QList<Attribute>& records);
    void doParsePluginElement(const std::shared_ptr<pugi::xml_document>& list) const;
    // Creates a plug-in. Returns null if it can't be used or the parser is shutting down.
    KPlugin* create(const Attribute& record, bool allowFallback) const;
    void addPlugin2Cache(KPlugin* plugin);
    void takeInstalled(const QList<Attribute>& records);

    struct Private;
    const std::unique_ptr<Private> d;
};
