#pragma once

#include <QtGlobal>

// The functions of the add-on that draws watermarks.
extern "C" {
// Creates a watermark. Returns 0 on success. `buffer` is then a PNG image in Base64 without a terminating
// zero, which must be passed to deleteBuff().
Q_DECL_EXPORT int wmTemplateGenerateApi(const char* text, qint64 seconds, int height, int width,
                                        int dispersionLevel, char** buffer, int* length);
Q_DECL_EXPORT void deleteBuff(char* buffer);
}
