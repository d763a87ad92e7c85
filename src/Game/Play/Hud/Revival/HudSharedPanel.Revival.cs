/*
 * Turns the player's revival data into the state of two widgets: one for waiting for help, the
 * other for both sides of a revival.
 */
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>Shows the widgets for a dying player, and for two players of whom one revives the other.</summary>
public sealed partial class HudSharedPanel
{
    DyingProgressWidget? waitRevivalWidget;
    ReviveBtnWidget? reviveBtnWidget;

    public void SetRevivalIngUi(bool isShow) => reviveBtnWidget?.RefreshRevivaling(isShow);

    public void SetBeRevivalIngUi(bool isShow) => reviveBtnWidget?.RefreshBeRevival(isShow);

    public void SetWaitRevivalUi(bool isShow) => waitRevivalWidget?.Refresh(isShow);

    void UpdateRevival()
    {
        if (DataManager.Player?.RevivalData is not { } revival)
            return;
        var isDying = revival.DeadStamp != 0;
        var isHelped = revival.State == RevivalStateProto.RevivalByOther;
        // Both calls go to the same widget. Their states exclude each other, and hiding a mode
        // that isn't shown has no effect, so neither call undoes the other.
        SetRevivalIngUi(revival.State == RevivalStateProto.RevivalOther);
        SetBeRevivalIngUi(isDying && isHelped);
        SetWaitRevivalUi(isDying && !isHelped);
    }
}
