using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

/// While the player lies dying, and while one helps the other up.
public sealed partial class HudSharedPanel
{
    DyingProgressWidget? _waitRevivalWidget;
    ReviveBtnWidget? _reviveBtnWidget;

    /// The offer to help the one whom the player's GlobalDataComp names.
    public void SetRevivalUi(bool isShow) => _reviveBtnWidget?.RefreshRevival(isShow);

    public void SetRevivalIngUi(bool isShow) => _reviveBtnWidget?.RefreshRevivaling(isShow);

    public void SetBeRevivalIngUi(bool isShow) => _reviveBtnWidget?.RefreshBeRevival(isShow);

    public void SetWaitRevivalUi(bool isShow) => _waitRevivalWidget?.Refresh(isShow);

    void UpdateRevival()
    {
        if (DataManager.Player?.RevivalData is not { } revival)
            return;
        var (isDying, isHelped) = (revival.DeadStamp != 0, revival.State == RevivalStateProto.RevivalByOther);
        SetRevivalIngUi(revival.State == RevivalStateProto.RevivalOther);
        SetBeRevivalIngUi(isDying && isHelped);
        SetWaitRevivalUi(isDying && !isHelped);
    }
}
