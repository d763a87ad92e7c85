using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// <summary>
/// Base of scripts for objects that need more than commands and timelines. Each type of object has a class, named as a component in its
/// template.
/// </summary>
public abstract class FSCHandler : Behaviour
{
    /// <summary>Result of a key game that can't be shown; the same as a miss.</summary>
    const int Missed = 4;

    protected NetObject? Thing => Get<NetObject>();

    /// <summary>
    /// For objects that can be used from all sides: the distance in metres to which the player walks up before using it. Otherwise 0.
    /// </summary>
    internal virtual float ArmLength => 0;

    /// <summary>True if the script allows players to use the object. If false, the object can't be used, whatever its flags say.</summary>
    internal virtual bool IsOffered => true;

    /// <summary>Called when the server has accepted one of the object's special commands.</summary>
    public virtual void OnStartSpecialInteract(PlayerController player) { }

    /// <summary>Called when the server sends a message to this object.</summary>
    protected internal virtual void OnServerMessage(TriggerClientEventNtf told) { }

    /// <summary>Called when the object has gained or lost a flag.</summary>
    protected internal virtual void OnFlagChange(int flag, bool isOn) { }

    /// <summary>Called when another object has sent a message to this one.</summary>
    protected internal virtual void OnMessage(NetObject from) { }

    /// <summary>Called when a vehicle has hit the object.</summary>
    protected internal virtual void OnCollisionMessage(Vehicles.Vehicle vehicle, in Engine.Physics.Contact contact) { }

    /// <summary>Sends a message to another object.</summary>
    protected void SendMessage(ulong netId)
    {
        if (Thing is { } own)
            NetObjectManager.Query(netId).Alive()?.Get<FSCHandler>()?.OnMessage(own);
    }

    /// <summary>Turns the player to the object and plays an animation there, until <see cref="ClearState"/> is called.</summary>
    protected void SwitchState(PlayerController player, string movement)
    {
        var way = (Transform.Position - player.Transform.Position) with { Y = 0 };
        if (way.LengthSquared() > 0.01f)
            player.SetRotation(Angles.Looking(way, Vector3.UnitY));
        player.FsmComp.ChangeState<NewInteractState>();
        player.FsmComp.GetState<NewInteractState>()!.Play(movement);
    }

    /// <summary>Ends the state that <see cref="SwitchState"/> has started, unless the player has left it already.</summary>
    protected static void ClearState(PlayerController player)
    {
        if (player.Alive() != null && player.FsmComp.CurrentState is NewInteractState)
            player.FsmComp.ChangeState<MoveState>();
    }

    /// <summary>Sends an event with values to the server, which decides the result.</summary>
    protected void TriggerServerEvent(int type, params ReadOnlySpan<int> values)
    {
        var told = new TriggerServerEventReq { EventType = type, ReceiverEntity = Thing?.NetId ?? 0 };
        foreach (var value in values)
            told.IntParamList.Add(value);
        NetCmd.TriggerServerEvent(told);
    }

    /// <summary>
    /// Shows a game in which the player has to stop two marks that run towards each other, and returns the result, from 1 for the best to 4
    /// for a miss. <paramref name="seconds"/> is the time of one run.
    /// </summary>
    protected static Task<int> InteractionQTE(float seconds)
    {
        var result = new TaskCompletionSource<int>();
        var game = new GatherGame(seconds, level => result.TrySetResult(level));
        EventManager.SendEvent(InteractionEvents.GatherBegins, game);
        if (!game.IsShown)
            result.TrySetResult(Missed);
        return result.Task;
    }
}
