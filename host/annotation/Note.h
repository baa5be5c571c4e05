#pragma once

// Texts, notes and symbols.

#include "annotation/Annotation.h"

// Texts, and nothing else.
QOR_HANDLE(QORIZEQText)
class QORIZEQText : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQText, QORBaseUnknown, "F4A2D394-3DDC-11D3-A929-006094B99C4B")
  // A property of a text that turns with the viewer, so that it can always be read.
  static constexpr const char* ParallelToScreen = "ZEQDisplayParallelOnScreen";
  virtual HRESULT GetText(wchar_t** text) = 0;
};

// Answered by every text.
QOR_HANDLE(QORIZEQSpecialText)
class QORIZEQSpecialText : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQSpecialText, QORBaseUnknown)
  // 1 for one that counts the elements of a pattern.
  virtual HRESULT IsSpecialText(int* flag) = 0;
};

QOR_HANDLE(QORIZEQFlagNote)
class QORIZEQFlagNote : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQFlagNote, QORBaseUnknown, "75A60F98-4006-11D3-A92C-006094B99C4B")
  virtual HRESULT SetHiddenText(const wchar_t* text) = 0;
  virtual HRESULT GetHiddenText(wchar_t** text) = 0;
};

// A note with attributes.
QOR_HANDLE(QORIZEQNoa)
class QORIZEQNoa : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQNoa, QORBaseUnknown, "7011EB28-75CD-11D5-9EE4-00508B13182D")
  virtual HRESULT SetTypeText(const wchar_t* text) = 0;
  virtual HRESULT GetTypeText(wchar_t** text) = 0;
  virtual HRESULT SetRepresentationText(const wchar_t* text) = 0;
  virtual HRESULT GetRepresentationText(wchar_t** text) = 0;
  virtual HRESULT SetComments(const wchar_t* text) = 0;
  virtual HRESULT GetComments(wchar_t** text) = 0;
  virtual HRESULT SetAllowModificationOnInstances(int flag) = 0;
  virtual HRESULT GetAllowModificationOnInstances(int* flag) = 0;
};

// What a note with attributes draws.
QOR_HANDLE(QORIZEQNoaDitto)
class QORIZEQNoaDitto : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQNoaDitto, QORBaseUnknown, "A0B18532-AB3A-11D5-8036-0010B5FA1725")
  enum Kind { TextKind = 1, DittoKind = 2 };
  virtual HRESULT SetKind(int kind) = 0;
  virtual HRESULT GetKind(int* kind) = 0;
  // The getter fails when there is none.
  virtual HRESULT SetDitto(QORBaseUnknown* ditto) = 0;
  virtual HRESULT GetDitto(QORBaseUnknown** ditto) = 0;
  // Whether the note follows its geometry.
  virtual HRESULT SetAssociative(int flag) = 0;
  virtual HRESULT GetAssociative(int* flag) = 0;
};

QOR_HANDLE(QORIZEQRoughness)
class QORIZEQRoughness : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQRoughness, QORBaseUnknown, "75A60F9A-4006-11D3-A92C-006094B99C4B")
  virtual HRESULT GetElementWithLeaders(QORIDrwEltWithLeader** element) = 0;
};

QOR_HANDLE(QORIZEQWeld)
class QORIZEQWeld : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQWeld, QORBaseUnknown, "3DCCD85D-CCB2-11D3-9474-0004AC96129F")
};
