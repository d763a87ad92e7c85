using Veyra.Config;

namespace Veyra.Play.Hud;

/// <summary>Shows the picture of a scope while the player looks through it.</summary>
public sealed class ZoomScopePanel : UIPanel<ZoomScopeView>
{
    /// <summary>Row of the scope in the table Ads.</summary>
    public static int AdsId { get; set; }

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        MuiUtil.ShowPicture(View.zoomScopeImage, ConfigLoader.AdsMap.GetValueOrDefault(AdsId)?.imagePath).Forget();
        return Task.CompletedTask;
    }
}
