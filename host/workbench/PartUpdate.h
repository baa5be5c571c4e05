#pragma once

struct QORMMUpdateSettings {
  // "AutomaticUpdate" of the repository "QORPartUpdate". 1, as at first: the part is updated after each change.
  static int GetAutomaticUpdate();
};

struct QORPrtUpdateCom {
  // Updates what has changed, and all that follows it, within the undo step of the running command.
  static void Run();
};
