#pragma once

#include "platform/database/Database.h"
#include "platform/database/dxf/SavedView.h"

#include <memory>
#include <string>
#include <string_view>

// The host keeps drawings as DXF files with UTF-8 text. Modules speak of ".dwg" files and mean a drawing
// file of the host, whatever that is: this is the one place that knows the ending.
std::string DrawingPath(std::string_view path);

// The drawing of a file, or null and in `error` a sentence for the user that names the file and, where the
// file is damaged, the line. A drawing with a sentence beside it is whole but for the data of an object that
// its module couldn't read. `view` gets the one that it was saved with.
std::unique_ptr<AcDbDatabase> ReadDrawing(std::string_view path, std::string& error,
                                          std::optional<SavedView>* view = nullptr);

// Saves a drawing so that the old file stands until the new one is whole. False, with the reason for the
// user in `error`, when it can't be saved; the drawing then still counts as changed. Without a view
// the file keeps that of another program, or else shows all of the drawing.
bool WriteDrawing(AcDbDatabase& database, std::string_view path, std::string& error,
                  const std::optional<SavedView>& view = {});
