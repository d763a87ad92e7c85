namespace Veyra.Play.Hud;

/// <summary>Tells that the player has reached a higher level. A click closes it.</summary>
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
