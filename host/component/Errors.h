#pragma once

#include <utility>

#include "component/Strings.h"

// Raised by a host operation that can't do what it must.
class QORError {
public:
  QORError(const char* messageId, const char* catalogue);
  explicit QORError(QORUnicodeString text) : text_(std::move(text)) {}
  virtual ~QORError() = default;

  const QORUnicodeString& GetNLSMessage() const { return text_; }
  // Drops a caught error without telling the user.
  void Flush() const;

  template <class Error>
  [[noreturn]] static void Raise(const Error& error) {
    throw error;
  }

private:
  QORUnicodeString text_;
};

class QORXHContext {
public:
  // False when the step raised a QORError, which is flushed. Anything else passes through.
  template <class Step>
  static bool Run(Step&& step) {
    try {
      step();
      return true;
    } catch (const QORError& error) {
      error.Flush();
      return false;
    }
  }
};
