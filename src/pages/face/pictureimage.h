#pragma once

#include <QByteArray>

#include <optional>

// The whole file, or nothing when it can't be read. For any thread.
std::optional<QByteArray> readPicture(const QString& path);
