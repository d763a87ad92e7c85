using Engine.Interface;

namespace Veyra.Play.Wardrobe;

/// <summary>The elements that all shops for clothes and hairstyles have, independent of their names in the documents.</summary>
public sealed record StoreElements(MButton Close, MButton Confirm, MLabelPro ConfirmLabel, Element Camera, Element Tabs, Element Slots,
    Element Redeem, Element ItemInfo, MGridViewPro Grid);
