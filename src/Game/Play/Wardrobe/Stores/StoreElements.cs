using Engine.Interface;

namespace Veyra.Play.Wardrobe;

/// What each shop for looks has on its screen, whatever its document calls it.
public sealed record StoreElements(MButton Close, MButton Confirm, MLabelPro ConfirmLabel, Element Camera, Element Tabs, Element Slots,
    Element Redeem, Element ItemInfo, MGridViewPro Grid);
