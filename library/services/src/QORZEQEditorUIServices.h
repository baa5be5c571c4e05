#pragma once

#include "annotation/Annotation.h"

class QORCommand;
class QORDialog;
class QORDlgFrame;
class QORIModelEvents;
class QORIVbeParm;
class QORNotification;
class QORPathElement;
class QORVbeParamFrame;

// Where on a picked dimension something is attached: the anchor codes of links.
using QORAssProjectingMode = int;

// Small services that commands, agents and factories share. One counted object; most operations need none.
class QORZEQEditorUIServices {
public:
  // Each take is given back once. A release too many does nothing; both answers count what is left.
  static QORZEQEditorUIServices* GetEditorUIServices();
  static int FreeEditorUIServices();

  // Holds the services for as long as it lives.
  class Reference {
  public:
    Reference() = default;
    Reference(const Reference&) = delete;
    ~Reference() { FreeEditorUIServices(); }
    QORZEQEditorUIServices* operator->() const { return services_; }

  private:
    QORZEQEditorUIServices* const services_ = GetEditorUIServices();
  };

  // S_OK when positions snap now: Shift inverts the option. Without command and notification `shift` tells.
  static HRESULT MustSnapOnGrid(QORCommand* command, QORNotification* notification, int shift);
  // To the nearest point of the grid, halves away from zero.
  static HRESULT SnapOnGrid(double* coordinates);
  static HRESULT SnapOnGrid(QORMathPoint2D& point);
  // The symbol stays on failure.
  static HRESULT GetCurrentStyleLeaderSymbol(const QORUnicodeString& styleType, int& symbol);
  static HRESULT GetProjectModFromSel(QORPathElement* dimension, QORAssProjectingMode& mode, const int& = 0);
  // From the catalogue's texts "<key>.Help" and "<key>.LongHelp"; when one is missing the editor gets neither.
  static HRESULT SetParmEditorHelp(const QORString& key, const QORString& catalogue, QORIVbeParm* parameter,
                                   QORVbeParamFrame* editor);

  HRESULT GiveZEQEventDispatcher(QORIZEQDrawable* annotation, QORIModelEvents** dispatcher);
  // The frame belongs to the parent. Semantic dimensions have none.
  HRESULT GetToleranceValueFrame(QORIZEQ* annotation, QORDialog* parent, QORDlgFrame** frame);
  // S_OK when a drawing of an earlier document was replaced by its current form; else nothing has changed.
  HRESULT MigrateGDT(QORIZEQ* annotation);
  HRESULT MigrateRoughness(QORIZEQ* annotation);

protected:
  QORZEQEditorUIServices();
  ~QORZEQEditorUIServices();

private:
  static inline QORZEQEditorUIServices* _UIServicesObject = nullptr;
  static inline int _NumberOfReference = 0;
};
