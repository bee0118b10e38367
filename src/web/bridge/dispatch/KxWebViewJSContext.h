#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QUrl>
#include <QVariant>

#include <memory>

namespace Json {
class Value;
}

// One call of a page: what it asked, and the answer that its handler fills in. A handler that answers later
// keeps a copy.
class CORVANE_EXPORT KxWebViewJSContext : public QObject
{
    Q_OBJECT

    struct Private;
    const std::unique_ptr<Private> d;

public:
    KxWebViewJSContext();
    KxWebViewJSContext(const KxWebViewJSContext& other);
    KxWebViewJSContext& operator=(const KxWebViewJSContext& other);
    ~KxWebViewJSContext() override;

    // So that methods that take a context can be called by name.
    static void registerMetaType();

    // False when the request isn't JSON.
    bool parse(const QString& request);
    // Makes a request whose parameters stand beside its method and its callback.
    bool parse(const QString& method, const QString& callback, const QMap<QString, QString>& params);

    // A member of the request; the default when there is none or it is null.
    QVariant getValue(const QString& key, const QVariant& defaultValue) const;
    QVariantMap getMap(const QString& key) const;
    QVariantList getArray(const QString& key) const;
    // Text for people, as JsonHelper writes it.
    QString getJsonValue(const QString& key) const;
    // All of the request but its method.
    QVariantMap convertToMap() const;

    // How the answer is sent. These aren't properties of the QObject.
    QVariant property(const char* name) const;
    void setProperty(const char* name, const QVariant& value);
    bool isResultBase64() const;
    void setIsResultBase64(bool isBase64);
    // Whether an answer that says no more than "ok" is sent when the method returns.
    bool isDefaultPublishResult() const;
    void setDefaultPublishResult(bool isPublished);

    // The address of the page that calls; empty when the program itself does.
    QUrl page() const;
    void setPage(const QUrl& page);
    // Whether the page that is shown now may have the answer: another site's may not.
    bool mayAnswer(const QUrl& shownPage) const;

    // The answer: "callstatus" ("ok" or "error"), "errormsg", "result" and what else the method has to say.
    Json::Value& m_result;
};
