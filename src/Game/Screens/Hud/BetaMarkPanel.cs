using Veyra.Framework.Core;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// Who plays and which version, so that every picture that a tester sends tells it.
public sealed class BetaMarkPanel : UIPanel
{
    public override PanelEnum Name => PanelEnum.BetaMark;

    public override Type ViewType => typeof(BetaMarkView);

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        var view = (BetaMarkView)_baseView!;
        view.uidLabel.text = $"{DataManager.Player?.BaseInfo?.Id}";
        view.verLabel.text = Define.assetVersion.Length > 0 ? Define.assetVersion : Define.appVersion;
        return Task.CompletedTask;
    }
}
