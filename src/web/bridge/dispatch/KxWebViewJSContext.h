#pragma once

#include "platform/Export.h"

#include <QElapsedTimer>
#include <QObject>
#include <QUrl>
#include <QVariant>

#include <memory>

namespace Json {
class Value;
}

// One call of a page: its request, and the result that the handler writes. To return the result later, the
// handler stores a copy.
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

    // Returns a copy that only serves to return the result. The parameters can need a lot of memory.
    KxWebViewJSContext withoutParameters() const;

    // Registers the type with Qt, so that slots that take a context can be called by name.
    static void registerMetaType();

    // Reads a request. Returns false if it isn't JSON.
    bool parse(const QString& request);
    // Creates a request that contains each parameter as a member, next to "method" and "callback".
    bool parse(const QString& method, const QString& callback, const QMap<QString, QString>& params);

    // Returns a member of the request, or defaultValue if the member is missing or null.
    QVariant getValue(const QString& key, const QVariant& defaultValue) const;
    QVariantMap getMap(const QString& key) const;
    QVariantList getArray(const QString& key) const;
    // Returns a member of the request as readable text, as JsonHelper writes it.
    QString getJsonValue(const QString& key) const;
    // Returns all members of the request except "method".
    QVariantMap convertToMap() const;

    // Returns a property of the call. It isn't a property of the QObject.
    QVariant property(const char* name) const;
    void setProperty(const char* name, const QVariant& value);
    bool isResultBase64() const;
    void setIsResultBase64(bool isBase64);
    // Returns whether the initial result, which is only "ok", is sent if the method leaves it unchanged.
    bool isDefaultPublishResult() const;
    void setDefaultPublishResult(bool isPublished);

    // Returns the address of the calling page, or an empty address if the program itself calls.
    QUrl page() const;
    // Sets the calling page. The call's time begins now.
    void setPage(const QUrl& page);
    // Returns the time since the call, which is invalid if the program itself calls.
    const QElapsedTimer& sinceCall() const;
    // Returns whether the page in the view may get the result: it must be of the calling page's site.
    bool mayAnswer(const QUrl& shownPage) const;

    // The result: "callstatus" ("ok" or "error"), "errormsg", "result" and further members that depend on
    // the method.
    Json::Value& m_result;
};
