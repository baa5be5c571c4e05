#pragma once

// Services that commands of several modules share. It holds nothing and is built on the stack around each call.
class QORZEQEditorUIToolbox {
public:
  virtual ~QORZEQEditorUIToolbox();
};
