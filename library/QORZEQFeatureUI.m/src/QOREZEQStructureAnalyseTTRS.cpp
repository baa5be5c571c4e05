/*
 * Asks the TTRS service for the annotations of a TTRS and appends them to the caller's list, which
 * is not cleared first.
 */
#include "QORZEQStructureAnalyse.h"
#include "annotation/Lists.h"
#include "component/Registration.h"
#include "services/TTRSServices.h"

// The annotations that are applied to a TTRS.
class QOREZEQStructureAnalyseTTRS : public QORZEQStructureAnalyse {
public:
  void GetChildren(QORListValQORBaseUnknown_var& children) override {
    const QORITTRS_var ttrs = GetImpl();
    const auto services = QORService<QORIZEQTTRSServices>();
    // Stays unset when the object is no TTRS or the service is missing.
    QORIZEQList_var annotations;
    if (ttrs && services) services->GetAnnotations(ttrs, annotations.Out());
    for (QORBaseUnknown* child : ItemsOf(annotations)) children.Append(child);
  }
};

QOR_EXTENSION(QOREZEQStructureAnalyseTTRS, "QORMfTTRS QORMmrTTRS", QORIStructureAnalyse)
