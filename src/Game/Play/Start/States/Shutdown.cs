using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>The state while the player is in the game, which is the last one of the start's state machine.</summary>
public sealed class Shutdown : GameState
{
    readonly EventListener listener = new();

    protected override bool IsPlaying => true;

    protected override Task Work()
    {
        listener.Listen(ConnectionEvents.LogoutSuccess, LaunchManager.Leave);
        listener.Listen(ConnectionEvents.ReturnToScene, OnReturned);
        if (SceneEntry.Refusal is { } why)
            PopupManager.Show(new PopupInfoResult(why, PopupManager.Hide));
        SceneEntry.Refusal = null;
        if (SwitchScene.IsAwaited)
            LaunchManager.Fire("SwitchScene");
        return Task.CompletedTask;
    }

    public override void OnExit()
    {
        listener.StopListening();
        base.OnExit();
    }

    /// <summary>Resumes the game after a lost connection. Loads another scene if the server has moved the player in the meantime.</summary>
    static void OnReturned(EnterSceneRes scene)
    {
        if (NetManager.returnGameRes is { } answer && answer.IsOk())
            UserRecords.UpdateUserLogicData(answer.Data);
        if (scene.SceneCfgId == SceneManager.MainSceneCfgId)
            GameWorld.Return(scene);
        else
            SwitchScene.Start(scene);
    }
}
