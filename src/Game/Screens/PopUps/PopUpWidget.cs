using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The frame of one kind of popup.
public abstract class PopUpWidget : UIWidget
{
    /// False for a popup of another kind.
    internal abstract bool Show(PopupInfoBase info);

    internal void Hide() => RootElement!.Style.Display = Display.None;
}

public abstract class PopUpWidget<T> : PopUpWidget where T : PopupInfoBase
{
    public abstract void SetPopupInfo(T info);

    internal override bool Show(PopupInfoBase info)
    {
        if (info is not T own)
            return false;
        SetPopupInfo(own);
        RootElement!.Style.Display = Display.Flex;
        return true;
    }
}
