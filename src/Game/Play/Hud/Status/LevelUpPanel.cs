namespace Veyra.Play.Hud;

/// <summary>Congratulates the player on a higher level. A click closes the panel.</summary>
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
