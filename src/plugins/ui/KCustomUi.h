#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QJsonObject>
#include <QObject>

class IJSApiBrowsersGroup;
class IJSONValue;
class IJSObjectWarp;

class KCustomUi_CustomUIBase;

// The object with which a program lets plug-ins add their own user interface. Register it with KPluginUiMgr,
// which doesn't take ownership and finds it by the name of its host, then call KPluginUiMgr::load(). The
// descriptions are in the catalogue of apps that the server of the app centre publishes, beside at least one
// app, as {"components": {"extends": {"customui": {...}}}}. The program decides what "customui" contains.
// examples/servers/AppCentreServer.cpp has an example, and PluginPartsPage.cpp of the gallery shows it.
class CORVANE_EXPORT KCustomUi_Base : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;
    ~KCustomUi_Base() override;

    // Creates the object that shows a plug-in's user interface. Returns null if the program doesn't support
    // this.
    virtual KCustomUi_CustomUIBase* CreateCustomUI(QObject* parent, IJSApiBrowsersGroup* group);
    virtual QString GetHostName();
    virtual QWidget* GetMainWindow();
};

// Reads the values of a description. The functions return false if the description doesn't contain the value.
class CORVANE_EXPORT KCustomUi_Context
{
public:
    static bool boolAttribute(IJSONValue* value, const QString& name, bool& result);
    static bool intAttribute(IJSONValue* value, const QString& name, int& result);
    static bool stringAttribute(IJSONValue* value, const QString& name, QString& result);
    // Reads a function of a page. The caller must release it.
    static bool funcAttribute(IJSONValue* value, const QString& name, IJSObjectWarp** result);
    // Reads one image, or two images with 16 and 24 pixels.
    static bool imageAttribute(IJSONValue* value, const QString& name, QStringList& result);

    static bool intAttribute(const QJsonObject& object, const QString& name, int& result);
    static bool stringAttribute(const QJsonObject& object, const QString& name, QString& result);
};

// The user interface that plug-ins have described. When the catalogue changes, this object is deleted and a
// new one is created, so the destructor must remove what load() has added to windows. A window
// may be deleted first, so keep what you have added to it in QPointers.
class CORVANE_EXPORT KCustomUi_CustomUIBase : public QObject, public KCustomUi_Context
{
    Q_OBJECT

public:
    // Calls onPluginLoaded() when `parent` emits the signal onLoadFinish(), if it has one.
    explicit KCustomUi_CustomUIBase(QObject* parent, IJSApiBrowsersGroup* group = nullptr);
    ~KCustomUi_CustomUIBase() override;

    QString id() const { return m_id; }
    bool isLoaded() const { return m_isLoaded; }
    IJSApiBrowsersGroup* getBrowserGroup() const { return m_group; }

    virtual bool load(const QJsonDocument& description);
    virtual bool load(IJSONValue* description);
    // Adds the user interface to another window.
    virtual bool copy(QObject* target);
    // Removes the user interface from another window.
    virtual void remove(QObject* target);
    virtual void invalidate(IJSONValue* description);
    virtual void reload(IJSONValue* description);

protected Q_SLOTS:
    virtual void onPluginLoaded();

protected:
    void setId(const QString& id) { m_id = id; }

private:
    QString m_id;
    bool m_isLoaded = false;
    IJSApiBrowsersGroup* const m_group;
};

// Functions for plug-ins' images and files.
class CORVANE_EXPORT KCustomUi_Helper
{
public:
    // Returns one byte for each character. Characters beyond Latin-1 become 0.
    static QByteArray getBinaryString(const QString& text);
    static IJSApiBrowsersGroup* getBrowserGroup(QObject* customUi);
    // Returns the image that `text` describes: an SVG drawing, a PNG image with one character for each byte,
    // or the name of a file in the plug-in's folder. Returns an empty icon if there is no such image.
    static QIcon getImage(QObject* plugin, const QString& text);
    // Returns the plug-in's folder, or an empty string if `plugin` isn't a KPlugin.
    static QString getLocalPath(QObject* plugin);
    static QString getPluginName(QObject* plugin);
    static QString getResourceLocalPath(QObject* plugin, const QString& name);
    static bool isPngData(const QString& text);
    static bool isSvgData(const QString& text);
    static bool isSvgFile(const QString& text);
};
