#pragma once

#include "platform/Export.h"

#include <QStringList>
#include <QVariantMap>

namespace Json {
class Value;
}

class KxWebViewJSContext;
class QImage;
class QObject;
class QPixmap;

// Helpers for the functions that pages call.
namespace corvane {

// Reports by "callstatus" and "errormsg" that the call failed, as most functions do. An empty message is left
// out.
void refuseCall(KxWebViewJSContext& context, const QString& message = QString());
// Reports by "result" and "errormsg" that the call failed, as the functions for plug-ins and requests do.
void failCall(KxWebViewJSContext& context, const QString& message);

// Returns the values as a JSON object. Empty maps, including `values` itself, become empty objects and not
// null.
Json::Value toJsonObject(const QVariantMap& values);

// Returns the values of the map as strings.
QMap<QString, QString> textsOf(const QVariant& map);

CORVANE_EXPORT bool containsAllKeys(const QStringList& keys, const QVariantMap& map);

// Returns the path with "/" instead of "\", which pages also use.
CORVANE_EXPORT QString toNativePath(const QString& path);
// Returns the absolute path for a page's path, which is relative to `folder` or begins with an environment
// variable, as in "%APPDATA%/notes.ini". Removes each ".." that would lead out of `folder`.
CORVANE_EXPORT QString expandPathMacros(const QString& path, const QString& folder);
// Returns whether the path's file name is valid on all systems of the suite. An empty path is valid.
CORVANE_EXPORT bool isValidFileName(const QString& path);

// Returns the main window that contains the object, or the object itself if there is none.
CORVANE_EXPORT QObject* findMainWindow(QObject* object);

// Returns the image as a "data:" address for pages. For a null image, the data is empty.
QString pictureAddress(const QPixmap& picture);
// Returns the image as a PNG file in Base64, or an empty array for a null image.
QByteArray toPngBase64(const QImage& picture);
// Reads an image file of any format and returns it as PNG in Base64. On failure, returns an empty array.
CORVANE_EXPORT QByteArray imageFileToPngBase64(const QString& path);

} // namespace corvane
