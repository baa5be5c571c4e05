#include "component/Registration.h"
#include "drafting/Drawing.h"
#include "drafting/DrawingPartView.h"
#include "drafting/FrameStore.h"

namespace host {

class FrameContentView : public DrawingPartView, public QORIDftGDT {
public:
  HRESULT GetLineCount(int* count) override { return GiveValue(count, LinesOfFrame(Self()).size()); }

  // An empty frame has a first line that waits for its symbol.
  HRESULT GetToleranceType(int line, int* type) override {
    if (line == 1 && LinesOfFrame(Self()).empty()) return GiveValue(type, QORSymbolNone);
    return ReadLine(line, [&](const FrameLine& read) { return GiveValue(type, read.symbol); });
  }
  HRESULT SetToleranceType(int line, int type) override {
    return WriteLine(line, [&](FrameLine& written) {
      if (type == QORSymbolNone) written = {};
      written.symbol = type;
    });
  }

  HRESULT GetReferenceCount(int line, int* count) override {
    return ReadLine(line, [&](const FrameLine& read) { return GiveValue(count, read.boxes.size()); });
  }
  HRESULT GetReference(int line, int box, QORUnicodeString* text) override {
    return ReadLine(line, [&](const FrameLine& read) {
      return box >= 1 && box <= std::ssize(read.boxes) ? GiveValue(text, read.boxes[box - 1]) : E_FAIL;
    });
  }

  HRESULT Update() override { return UpdateDrawing(); }

  HRESULT GetLastIndex(int line, int* index) override {
    return line == 0 ? GiveValue(index, 1) : GetReferenceCount(line, index);
  }
  HRESULT GetText(int line, int index, wchar_t** text) override {
    if (const auto* key = OuterText(line, index)) return GiveText(text, Self().Get(*key));
    QORUnicodeString cell;
    return SUCCEEDED(index == 0 ? GetValue(line, &cell) : GetReference(line, index, &cell)) ? GiveText(text, cell)
                                                                                            : E_FAIL;
  }
  HRESULT SetText(int line, int index, const wchar_t* text) override {
    const auto* key = OuterText(line, index);
    if (key) return Store(*key, text);
    return index == 0 ? SetValue(line, text) : SetReference(line, index, text);
  }

private:
  HRESULT GetValue(int line, QORUnicodeString* text) {
    return ReadLine(line, [&](const FrameLine& read) { return GiveValue(text, read.value); });
  }
  HRESULT SetValue(int line, const QORUnicodeString& text) {
    return WriteLine(line, [&](FrameLine& written) {
      if (std::exchange(written.value, text) != text) written.isTabulated = false;
    });
  }
  HRESULT SetReference(int line, int box, const QORUnicodeString& text) {
    if (box < 1 || box > MostCells) return E_FAIL;
    return WriteLine(line, [&](FrameLine& written) {
      if (box > std::ssize(written.boxes)) written.boxes.resize(box);
      written.boxes[box - 1] = text;
    });
  }

  // Far beyond any frame; a wild index must not fill the memory with empty cells.
  static constexpr int MostCells = 100;

  static const Attribute<QORUnicodeString>* OuterText(int line, int index) {
    return line != 0 ? nullptr : index == 0 ? &TextAboveFrame : index == 1 ? &TextBelowFrame : nullptr;
  }

  template <class Reader>
  HRESULT ReadLine(int line, Reader read) {
    const FrameLines lines = LinesOfFrame(Self());
    return line >= 1 && line <= std::ssize(lines) ? read(lines[line - 1]) : E_FAIL;
  }

  template <class Writer>
  HRESULT WriteLine(int line, Writer write) {
    if (line < 1 || line > MostCells) return E_FAIL;
    FrameLines lines = LinesOfFrame(Self());
    if (line > std::ssize(lines)) lines.resize(line);
    write(lines[line - 1]);
    return Modify([&] { WriteFrame(Self(), std::move(lines)); });
  }
};
QOR_EXTENSION(FrameContentView, "QORCurrentFrameDrawing", QORIDftGDT)

class EarlierFrameView : public FrameContentView, public QORIDrwMigrate {
public:
  HRESULT Migrate(const IID& target, void** migrated) override {
    if (FAILED(GiveValue(migrated, nullptr)) || target != QORIDftGDT::InterfaceId || !Drawing()) return E_FAIL;
    return DuplicateDrawingAs(Self(), CurrentFrameDrawingType).QueryInterface(target, migrated);
  }
};
QOR_EXTENSION(EarlierFrameView, "QOREarlierFrameDrawing", QORIDrwGDT, QORIDrwMigrate)

}  // namespace host
