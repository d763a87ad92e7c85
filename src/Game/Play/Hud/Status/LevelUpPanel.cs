namespace Veyra.Play.Hud;

/// Tells that the player has come to a higher level, and goes with the next click.
public sealed class LevelUpPanel : UIPanel<LevelUpView>
{
    public void SetLevels(int before, int now)
    {
        View.defaultLevelNumberLabelPro.value = $"{before}";
        View.nextLevelNumberLabelPro.value = $"{now}";
    }

    protected override Task OnOpen()
    {
        RootElement!.On<Engine.Interface.ClickEvent>(_ => UIManager.Close(this).Forget());
        return Task.CompletedTask;
    }
}
