using Engine.Interface;

namespace Veyra.Play.Wardrobe;

/// Puts on other clothes of those that everybody has.
public sealed class OutfitChangePanel : LookPanelBase<OutfitChangeView>
{
    protected override (MButton Save, MImage Model, Element Detail) Elements => (View.nextButton, View.modelImage, View.detailGroup);

    protected override bool IsOfClothes => true;
}
