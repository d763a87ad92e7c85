using Engine;
using Veyra.Gameplay.Authored;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// Offers of which there is never more than one.
public sealed partial class InteractionHintPCPanel
{
    InteractionHintWidget? _openHairStoreWidget, _baseInteractWidget;

    /// What designers let one do with a thing itself, beside its commands. Asked in each frame, it looks once.
    public void ShowBaseInteractTip(NetObjectData netObject, Action<InteractTransitionAssetItem> onClickCallback)
    {
        if (_baseInteractWidget == null || _baseInteractWidget.EntityId == netObject.EntityId)
            return;
        HideBaseInteractTip();
        if (_baseInteractWidget.SetBaseInteractTip(netObject, onClickCallback, NextKey))
            Place(_baseInteractWidget);
    }

    public void HideBaseInteractTip()
    {
        if (_baseInteractWidget == null || _baseInteractWidget.EntityId == 0)
            return;
        _baseInteractWidget.Hide();
        TakeOut(_baseInteractWidget);
    }

    public void ShowOpenHairStoreTip(string desc, string icon, Action onClick)
    {
        if (_openHairStoreWidget == null || _interactionHintWidgetList.Contains(_openHairStoreWidget))
            return;
        _openHairStoreWidget.SetData(desc, icon, onClick, NextKey).Forget();
        Place(_openHairStoreWidget);
    }

    public void HideOpenHairStoreTip()
    {
        if (_openHairStoreWidget == null)
            return;
        _openHairStoreWidget.Hide();
        TakeOut(_openHairStoreWidget);
    }
}
