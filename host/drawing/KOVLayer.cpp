#include "KOVLayer.h"
#include <optional>

namespace {

std::optional<KOVLayer> Current;

} // namespace

const KOVLayer* KOVLayer::GetCurrentLayer() { return Current ? &*Current : nullptr; }
void KOVLayer::SetCurrentLayer(unsigned number) { Current.emplace().number_ = number; }
void KOVLayer::UnsetCurrentLayer() { Current.reset(); }
