#pragma once

// What the advisor's window asks of its command.

#include "annotation/Datum.h"
#include "component/Events.h"
#include "knowledge/Expert.h"

// Base of those that are about one reference frame.
class QORZEQRefFrameNotif : public QORNotification {
public:
  // E_FAIL without a frame: the one before stays.
  HRESULT SetReferenceFrame(QORIZEQReferenceFrame* frame);
  // E_FAIL when there is none.
  HRESULT GetReferenceFrame(QORIZEQReferenceFrame** frame) const { return Give(frame, frame_); }

protected:
  QORIZEQReferenceFrame_var frame_;
};

class QORZEQRefFrameAddNotif : public QORNotification {};
class QORZEQRefFrameEditNotif : public QORZEQRefFrameNotif {};
class QORZEQRefFrameRemoveNotif : public QORZEQRefFrameNotif {};
class QORZEQRefFrameUnSelectNotif : public QORNotification {};

class QORZEQRefFrameSelectedNotif : public QORZEQRefFrameNotif {
public:
  // Without a frame no line is selected: E_FAIL, and the one before goes.
  HRESULT SetReferenceFrame(QORIZEQReferenceFrame* frame);
};

// Base of those that are about kinds of annotation.
class QORZEQToleranceNotif : public QORNotification {
public:
  HRESULT SetExpertTolerances(const QORZEQExpertTolerances& kinds) { return GiveValue(&kinds_, kinds); }
  HRESULT GetExpertTolerances(QORZEQExpertTolerances* kinds) const { return GiveValue(kinds, kinds_); }

private:
  QORZEQExpertTolerances kinds_;
};

// Asks for the first of its kinds that `QORZEQAdvisorKind::FirstOf` finds.
class QORZEQToleranceToCreateNotif : public QORZEQToleranceNotif {};

// Asks to show those of its kinds that suit one geometric type.
class QORZEQToleranceByTypeNotif : public QORZEQToleranceNotif {
public:
  HRESULT SetGeometricType(int type) { return GiveValue(&type_, type); }
  HRESULT GetGeometricType(int* type) const { return GiveValue(type, type_); }

private:
  int type_ = QORIZEQUsedKinds::AllTypes;
};

class QORZEQToleranceAllTypesNotif : public QORZEQToleranceByTypeNotif {};
