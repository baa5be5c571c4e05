#pragma once

class QORBaseUnknown;

// What the menu of an annotation needs to know of the current selection, which is read at construction.
class QORZEQMenuSelection {
public:
  QORZEQMenuSelection();

  bool HasOthersThanDimensions() const { return annotations > dimensions; }
  bool HasLinksToList() const { return size == 1 && (positionLink || orientationLink || leaderLink || attributeLinks); }
  bool IsOneWithDiagnostic() const { return annotations == 1 && !allValid; }

  int size = 0;
  int annotations = 0;
  bool allValid = true;
  bool modifiable = true;

  // Of the first annotation that may not be modified and those after it.
  bool allTransferable = true;
  bool lastTransferable = false;

  // Of those before it.
  int dimensions = 0;
  bool positionLink = false;
  bool orientationLink = false;
  bool leaderLink = false;
  bool attributeLinks = false;

private:
  void Note(QORBaseUnknown* annotation);
  void NoteLinks(QORBaseUnknown* drawing);
};
