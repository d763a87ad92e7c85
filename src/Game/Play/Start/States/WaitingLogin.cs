namespace Veyra.Play.Start;

/// At the title. Whoever comes back from the city leaves everything behind that belongs to it.
public sealed class WaitingLogin : GameState
{
    protected override async Task Work()
    {
        LoginManager.Logout(needClearLoginInfo: false);
        SwitchScene.Forget();
        GameWorld.Clear();
        StoreManager.ClearAll();
        CityManager.Clear().Forget();
        await Here(MuiPanelOpenTool.ClosePanelsOfPlay());
        if (FromState is not GameInitialize && !GameWorld.IsBehindTitle)
        {
            await Here(UIManager.Open<LoadingNewPanel>());
            await Here(GameWorld.ShowFromTitle());
        }
        AmbientSoundManager.IsOn = false;
        AudioManager.PlayMusic("Music_Login");
        InputManager.EnterMode<LoginMode>();
        if (!UIManager.TryGetPanel<SplashScreenPanel>(PanelEnum.SplashScreen, out _))
            _ = await Here(UIManager.Open<SplashScreenPanel>())
                ?? throw new FileNotFoundException(Phrase.Of("缺少界面 {0}", PanelEnum.SplashScreen));
        await Here(UIManager.Close(PanelEnum.LoadingNew));
        EventManager.SendEvent(ConnectionEvents.LogoutSuccess);
        // First the title is seen: what follows takes as long again.
        await Here(NextFrame());
        // A login that has just failed waits for the player.
        if (FromState is not Login && await Here(Task.Run(LoginManager.CheckHasLoginInfo)) != null)
            LaunchManager.Fire("ReLogin");
    }

    static async Task NextFrame() => await Frame.Next();

    /// Without a title there is no way on.
    protected override void OnFault(Exception fault) => GameInitialize.StartAnew(fault.Message).Forget();
}
