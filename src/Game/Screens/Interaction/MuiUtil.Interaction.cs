using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// What can be done here. Without the panel for it nothing is offered.
public static partial class MuiUtil
{
    static InteractionHintPCPanel? Hints => UIManager.TryGetPanel<InteractionHintPCPanel>(PanelEnum.InteractionHintPC, out var panel) ? panel : null;

    /// Gives the number by which it is taken away again; -1 when it can't be shown.
    public static int AddInteractTip(string desc, string icon, Action onClick) => Hints?.AddInteractTip(desc, icon, onClick) ?? -1;

    public static void ClearClientInteractTip(int id) => Hints?.ClearClientInteractTip(id);

    public static bool IsHaveClientInteractTip() => Hints?.IsHaveClientInteractTip() ?? false;
}
