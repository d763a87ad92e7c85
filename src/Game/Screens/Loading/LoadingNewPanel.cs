using Engine.Interface;
using Veyra.Framework.UI;
using Veyra.Framework.Utility;
using Veyra.Gameplay.Config;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

/// Covers the way into the city with a picture of it, and says how far one has come.
public sealed class LoadingNewPanel : LoadingPanelBase
{
    MProgressBar? bar;

    /// Where the player goes. Whoever opens the screen says it before.
    public static SceneTypeEnumProto TargetSceneType { get; set; }

    public override PanelEnum Name => PanelEnum.LoadingNew;

    public override Type ViewType => typeof(LoadingNewView);

    LoadingNewView View => (LoadingNewView)_baseView!;

    private protected override Element Ring => View.fillArc;

    private protected override MLabelPro Value => View.valueLabelPro;

    protected override async Task OnOpen()
    {
        await base.OnOpen();
        bar = RootElement!.Find<MProgressBar>("prob-loading");
        ShowTip(View.hintLabelPro);
        if (TargetSceneType == SceneTypeEnumProto.Dungeon)
            await ShowPicture(View.frontImage, ChosenDungeon.Row?.icon ?? "");
        else if (ConfigLoader.LoadingMap is { Count: > 0 } pictures)
            await RandomSelectIcon(pictures.Values.ElementAt(Rand.EvaluateInt(pictures.Count)));
    }

    private protected override void ShowProgress(float share) => bar?.SetValue(share);

    async Task RandomSelectIcon(Loading row)
    {
        await ShowPicture(View.backImage, row.back);
        await ShowPicture(View.frontImage, row.front);
    }
}
