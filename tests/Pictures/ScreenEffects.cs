namespace PicturesTests;

/// <summary>The effects of the player's death, below all panels.</summary>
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
