namespace PicturesTests;

/// What one sees when one has died, below all panels.
public class ScreenEffects : GamePicture
{
    protected override Task Open()
    {
        MuiTool.EffectTool!.ToggleDeathEffect(true);
        MuiTool.EffectTool.ShowKillEffect();
        MuiUtil.ShowNotification("The hospital takes you in", autoHide: false);
        return Task.CompletedTask;
    }
}
