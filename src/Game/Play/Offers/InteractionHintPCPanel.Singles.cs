using Veyra.Base.Authored;

namespace Veyra.Play.Offers;

/// <summary>The part of the panel with the kinds of offers of which only one can be visible at a time.</summary>
public sealed partial class InteractionHintPCPanel
{
    InteractionHintWidget? openHairStoreWidget, baseInteractWidget;

    /// <summary>
    /// Shows the action that an object offers besides its commands. Can be called every frame: repeated calls for the same object do
    /// nothing.
    /// </summary>
    public void ShowBaseInteractTip(NetObjectData netObject, Action<InteractTransitionAssetItem> onClickCallback)
    {
        if (baseInteractWidget == null || baseInteractWidget.EntityId == netObject.EntityId)
            return;
        HideBaseInteractTip();
        if (baseInteractWidget.SetBaseInteractTip(netObject, onClickCallback, NextKey))
            Place(baseInteractWidget);
    }

    public void HideBaseInteractTip()
    {
        if (baseInteractWidget == null || baseInteractWidget.EntityId == 0)
            return;
        baseInteractWidget.Hide();
        TakeOut(baseInteractWidget);
    }

    public void ShowOpenHairStoreTip(string desc, string icon, Action onClick)
    {
        if (openHairStoreWidget == null || interactionHintWidgetList.Contains(openHairStoreWidget))
            return;
        openHairStoreWidget.SetData(desc, icon, onClick, NextKey).Forget();
        Place(openHairStoreWidget);
    }

    public void HideOpenHairStoreTip()
    {
        if (openHairStoreWidget == null)
            return;
        openHairStoreWidget.Hide();
        TakeOut(openHairStoreWidget);
    }
}
