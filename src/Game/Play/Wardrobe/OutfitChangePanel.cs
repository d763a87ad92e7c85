using Engine.Interface;

namespace Veyra.Play.Wardrobe;

/// <summary>Changes the player's clothes. Offers those that the player owns and those that everybody may wear.</summary>
public sealed class OutfitChangePanel : LookPanelBase<OutfitChangeView>
{
    protected override (MButton Save, MImage Model, Element Detail) Elements => (View.nextButton, View.modelImage, View.detailGroup);

    protected override bool IsOfClothes => true;
}
