#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QJsonObject>
#include <QObject>

class IJSApiBrowsersGroup;
class IJSONValue;
class IJSObjectWarp;

class KCustomUi_CustomUIBase;

// What a program registers to let plug-ins bring user interface of their own. KPluginUiMgr knows it by the
// name of its host; the program keeps it.
class CORVANE_EXPORT KCustomUi_Base : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;
    ~KCustomUi_Base() override;

    // Null where it makes none.
    virtual KCustomUi_CustomUIBase* CreateCustomUI(QObject* parent, IJSApiBrowsersGroup* group);
    virtual QString GetHostName();
    virtual QWidget* GetMainWindow();
};

// Reads what a description says. False when it doesn't.
class CORVANE_EXPORT KCustomUi_Context
{
public:
    static bool boolAttribute(IJSONValue* value, const QString& name, bool& result);
    static bool intAttribute(IJSONValue* value, const QString& name, int& result);
    static bool stringAttribute(IJSONValue* value, const QString& name, QString& result);
    // A function of a page. The caller releases it.
    static bool funcAttribute(IJSONValue* value, const QString& name, IJSObjectWarp** result);
    // One image, or one of 16 and one of 24 pixels.
    static bool imageAttribute(IJSONValue* value, const QString& name, QStringList& result);

    static bool intAttribute(const QJsonObject& object, const QString& name, int& result);
    static bool stringAttribute(const QJsonObject& object, const QString& name, QString& result);
};

// User interface that a plug-in has described.
class CORVANE_EXPORT KCustomUi_CustomUIBase : public QObject, public KCustomUi_Context
{
    Q_OBJECT

public:
    // Hears of the parent's signal onLoadFinish(), if it has one.
    explicit KCustomUi_CustomUIBase(QObject* parent, IJSApiBrowsersGroup* group = nullptr);
    ~KCustomUi_CustomUIBase() override;

    QString id() const { return m_id; }
    bool isLoaded() const { return m_isLoaded; }
    IJSApiBrowsersGroup* getBrowserGroup() const { return m_group; }

    virtual bool load(const QJsonDocument& description);
    virtual bool load(IJSONValue* description);
    // For another window, and away from it.
    virtual bool copy(QObject* target);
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

class CORVANE_EXPORT KCustomUi_Helper
{
public:
    // A byte for each character; those beyond Latin-1 become 0.
    static QByteArray getBinaryString(const QString& text);
    static IJSApiBrowsersGroup* getBrowserGroup(QObject* customUi);
    // The text is an SVG drawing, a PNG image with a character for each byte, or a file in the plug-in's
    // folder. Empty when there is no such image.
    static QIcon getImage(QObject* plugin, const QString& text);
    // Of a KPlugin; empty for anything else.
    static QString getLocalPath(QObject* plugin);
    static QString getPluginName(QObject* plugin);
    static QString getResourceLocalPath(QObject* plugin, const QString& name);
    static bool isPngData(const QString& text);
    static bool isSvgData(const QString& text);
    static bool isSvgFile(const QString& text);
};
