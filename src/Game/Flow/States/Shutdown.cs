/*
 * Stays for as long as the player is in the game and listens for two events: a logout, which
 * leaves the flow, and a scene sent by the server, which OnReturned takes over. OnExit must undo
 * both subscriptions, or a later stay would handle each event twice.
 */
using Engine;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Extension;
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

    /// After a lost connection he stands where the server saw him last.
    static void OnReturned(EnterSceneRes scene)
    {
        DataManager.ClearAll();
        LoadScene.Enter(scene);
        // Without a living body only the data is renewed. Otherwise the body stays and gets its
        // new id and place; Enter has already thrown if the position was missing.
        if (PlayerManager.Controller.Alive() is { } player)
        {
            player.SetNetId(scene.EntityId);
            player.Motor.SetPosition(scene.SelfInfo!.Transform!.Position.ToVec3());
        }
    }
}
