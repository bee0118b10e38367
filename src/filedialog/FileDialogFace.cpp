/*
 * Defines the interface's virtual destructor out of line, in one translation unit.
 */
#include "filedialog/FileDialogFace.h"

FileDialogFace::~FileDialogFace() = default;
