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

// What the functions that pages call have in common when they deal with files and windows.
namespace corvane {

// Reports by "callstatus" and "errormsg" that the call failed, as most functions do. An empty message is left
// out.
void refuseCall(KxWebViewJSContext& context, const QString& message = QString());
// Reports by "result" and "errormsg" that the call failed, as the functions for plug-ins and requests do.
void failCall(KxWebViewJSContext& context, const QString& message);

// Returns the values as an object, which stays one if it is empty, as do those in it.
Json::Value toJsonObject(const QVariantMap& values);

CORVANE_EXPORT bool containsAllKeys(const QStringList& keys, const QVariantMap& map);

// Pages write paths with "\", too.
CORVANE_EXPORT QString toNativePath(const QString& path);
// The path that a page means, which counts from the folder. It may begin with an environment variable:
// "%APPDATA%/notes.ini". Of a relative one no ".." leads out of the folder.
CORVANE_EXPORT QString expandPathMacros(const QString& path, const QString& folder);
// Whether any system of the suite could have a file of that name. The empty path is fine.
CORVANE_EXPORT bool isValidFileName(const QString& path);

// The main window around the object; without one the object itself.
CORVANE_EXPORT QObject* findMainWindow(QObject* object);

// A picture as an address that pages can show; of none it is empty behind the comma.
QString pictureAddress(const QPixmap& picture);
// Returns the image as a PNG file. An image that is null has none.
QByteArray toPng(const QImage& picture);
QByteArray toPngBase64(const QImage& picture);
// The picture in a file, whatever its format, as pages show it. Empty when there is none.
CORVANE_EXPORT QByteArray imageFileToPngBase64(const QString& path);

} // namespace corvane
