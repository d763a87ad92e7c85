using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>State at the title, before the login. Everything that belongs to the last session is removed.</summary>
public sealed class WaitingLogin : GameState
{
    protected override async Task Work()
    {
        LoginManager.Logout(needClearLoginInfo: false);
        SwitchScene.Forget();
        LoadingNewPanel.TargetSceneType = SceneTypeEnumProto.City;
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
        // Wait a frame, so that the title is visible before the saved login is read, which takes a moment.
        await Here(NextFrame());
        // After a failed login the player has to start the next one.
        if (FromState is not Login && await Here(Task.Run(LoginManager.CheckHasLoginInfo)) != null)
            LaunchManager.Fire("ReLogin");
    }

    static async Task NextFrame() => await Frame.Next();

    /// <summary>The game can't go on without a title, so the player can only start the game again or quit.</summary>
    protected override void OnFault(Exception fault) => GameInitialize.StartAnew(fault.Message).Forget();
}
