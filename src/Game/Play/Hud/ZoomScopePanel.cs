using Veyra.Config;

namespace Veyra.Play.Hud;

/// What one sees of a scope while looking through it.
public sealed class ZoomScopePanel : UIPanel<ZoomScopeView>
{
    /// Its row in the table Ads.
    public static int AdsId { get; set; }

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        MuiUtil.ShowPicture(View.zoomScopeImage, ConfigLoader.AdsMap.GetValueOrDefault(AdsId)?.imagePath).Forget();
        return Task.CompletedTask;
    }
}
