using Veyra.Base.Authored;

namespace Veyra.Play.Offers;

/// Offers of which there is never more than one.
public sealed partial class InteractionHintPCPanel
{
    InteractionHintWidget? openHairStoreWidget, baseInteractWidget;

    /// What designers let one do with a thing itself, beside its commands. Asked in each frame, it looks once.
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
