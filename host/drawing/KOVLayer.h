#pragma once

/// Number of a layer.
class KOVLayerNumber {
public:
    /// That of features which lie on no layer.
    static constexpr unsigned GetNoneLayerNumber() { return 0; }
};

/// The layer that new features are put on.
class KOVLayer {
public:
    /// Null when no layer is current.
    static const KOVLayer* GetCurrentLayer();
    static void SetCurrentLayer(unsigned number);
    static void UnsetCurrentLayer();

    unsigned GetNumber() const { return number_; }

private:
    unsigned number_ = 0;
};
