#pragma once

#include "component/Lists.h"

enum QORV7KViewType { QORV7KProjectionView = 0, QORV7KSectionView = 1, QORV7KSectionCut = 2 };

// Answered by views whose support, orientation and name the user may change. Angles are degrees.
QOR_HANDLE(QORIV7KChangeViewSupport)
class QORIV7KChangeViewSupport : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIV7KChangeViewSupport, QORBaseUnknown)
  // A success of `GetNormalInversion`: the view stands on an axis system, which fixes its normal.
  static constexpr HRESULT NotInvertible = 0x40201;

  virtual HRESULT IsSupportChangeAvailable(bool& available) = 0;
  // Appends the element types that can be picked as a support.
  virtual HRESULT GetSupportTypes(QORListOfQORString& types) = 0;
  // S_OK for yes, S_FALSE for no.
  virtual HRESULT IsAssociative() = 0;
  virtual HRESULT IsValidSupport(const QORBaseUnknown_var& element) = 0;
  // Fails for a view that isn't linked.
  virtual HRESULT GetSupport(QORBaseUnknown_var& support) = 0;
  // Links the view and moves it there. An empty handle unlinks it, and it stays where it is.
  virtual HRESULT SetSupport(const QORBaseUnknown_var& element) = 0;
  // Moves it there and leaves it unlinked.
  virtual HRESULT PlaceOnSupport(const QORBaseUnknown_var& element) = 0;

  // An unlinked view counts as not inverted from this call on.
  virtual HRESULT GetNormalInversion(bool& inverted) = 0;
  virtual HRESULT SetNormalInversion(bool wanted) = 0;
  // About its own normal, from its support. Not written for an unlinked view.
  virtual HRESULT GetRotationAngle(double& degrees) = 0;
  // Turns a linked view from its support, which ends an inversion; an unlinked one from where it stands.
  virtual HRESULT SetRotationAngle(double degrees) = 0;

  virtual HRESULT GetViewName(QORUnicodeString& name) = 0;
  virtual HRESULT SetViewName(const QORUnicodeString& name) = 0;
  virtual HRESULT PassArgumentToView(QORBaseUnknown* argument) = 0;
  virtual HRESULT PassCallToView() = 0;
  virtual HRESULT GetViewType(QORV7KViewType& type) = 0;
};
