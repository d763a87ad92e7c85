using Veyra.Gameplay.Modules.UI;

namespace PicturesTests;

/// What one sees when one has died, below all panels.
public class ScreenEffects : GamePicture
{
    protected override Task Open()
    {
        MuiTool.EffectTool!.ToggleDeathEffect(true);
        MuiTool.EffectTool.ShowKillEffect();
        MuiUtil.ShowNotification("医院会接你回去 The hospital takes you in", autoHide: false);
        return Task.CompletedTask;
    }
}
