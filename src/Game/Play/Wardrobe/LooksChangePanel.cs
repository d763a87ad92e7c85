using Engine.Interface;

namespace Veyra.Play.Wardrobe;

/// <summary>Changes the player's skin, hair and face.</summary>
public sealed class LooksChangePanel : LookPanelBase<LooksChangeView>
{
    protected override (MButton Save, MImage Model, Element Detail) Elements => (View.saveButton, View.modelImage, View.detailGroup);

    protected override bool IsOfClothes => false;
}
