#pragma once

#include "platform/database/Database.h"

#include <memory>
#include <string>
#include <string_view>

// How a document is locked, with the numbers that modules compare.
enum class DocumentLockMode { None = 0, NotLocked = 2, Write = 4, Read = 32 };

// An open drawing with its file and its lock.
class AcApDocument {
public:
    explicit AcApDocument(std::unique_ptr<AcDbDatabase> database, std::string_view path = {});
    ~AcApDocument();

    AcDbDatabase& database() const { return *m_database; }
    // The drawing's file; empty until it has one.
    const std::string& path() const { return m_path; }
    void setPath(std::string_view path) { m_path = path; }

    // Write while anyone holds a lock, NotLocked otherwise. Commands run with the document locked.
    DocumentLockMode lockMode() const {
        return m_locks > 0 ? DocumentLockMode::Write : DocumentLockMode::NotLocked;
    }
    // What happens under the outermost lock is undone as one.
    void lock(std::string_view action);
    void unlock();

private:
    std::unique_ptr<AcDbDatabase> m_database;
    std::string m_path;
    int m_locks = 0;
};

// The host shows one drawing at a time.
class AcApDocumentManager {
public:
    // Null when no drawing is open.
    AcApDocument* curDocument() const { return m_document.get(); }

    // Each replaces the drawing that was open; asking whether it may go is the caller's. Modules are told.
    void newDrawing();
    // False, with a sentence for the user in `error` and the open drawing as it was, for a file that can't
    // be read.
    bool openDrawing(std::string_view path, std::string& error);
    bool saveDrawing(std::string_view path, std::string& error);
    void closeDrawing();

    // Queues text as if it were typed, to run when whoever asks has returned. Two characters of code 3 in
    // front cancel what runs; a line feed at the end enters the line. eOk when it is queued, eNotFound
    // without a document.
    ErrorStatus sendStringToExecute(AcApDocument* document, std::string_view text, bool activate = false,
                                    bool wrapUpInactive = true, bool echo = true);

private:
    void show(std::unique_ptr<AcApDocument> document);

    std::unique_ptr<AcApDocument> m_document;
};

AcApDocumentManager& GetDocumentManager();

// Keeps the current document locked while it stands. Locks nest. The action is what the user is told when he
// undoes it.
class DocumentLock {
public:
    explicit DocumentLock(std::string_view action = "the last action");
    ~DocumentLock();
    DocumentLock(const DocumentLock&) = delete;
    DocumentLock& operator=(const DocumentLock&) = delete;

private:
    AcApDocument* m_document;
};
