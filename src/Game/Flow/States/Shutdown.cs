using Veyra.Framework.Manager;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;

namespace Veyra.Gameplay.Flow;

/// The way has ended: the player plays.
public sealed class Shutdown : GameState
{
    protected override Task Work()
    {
        EventManager.Subscribe(EventId.LogoutSuccess, LaunchManager.Leave);
        EventManager.Subscribe<EnterSceneRes>(EventId.EnterScene, OnReturned);
        return Task.CompletedTask;
    }

    public override void OnExit()
    {
        EventManager.Unsubscribe(EventId.LogoutSuccess, LaunchManager.Leave);
        EventManager.Unsubscribe<EnterSceneRes>(EventId.EnterScene, OnReturned);
        base.OnExit();
    }

    /// After a lost connection the server has him where he was last seen; he goes on from where he stands.
    static void OnReturned(EnterSceneRes scene)
    {
        DataManager.ClearAll();
        LoadScene.Enter(scene);
        PlayerManager.Controller?.SetNetId(scene.EntityId);
        NetCmd.LoadingFinish(new LoadingFinishReq(), null);
    }
}
