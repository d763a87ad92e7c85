using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// What a thing does that commands and timelines can't say. A class for each kind, named in the thing's template like any component.
public abstract class FSCHandler : Behaviour
{
    /// What is about a key game that nobody can win any more.
    const int Missed = 4;

    protected NetObject? Thing => Get<NetObject>();

    /// Metres from it at which one stands to use it, on whichever side; 0 for wherever he is.
    internal virtual float ArmLength => 0;

    /// <summary>The player may use it now, as far as its flags allow it.</summary>
    internal virtual bool IsOffered => true;

    /// The server has agreed to one of its special commands: the player begins.
    public virtual void OnStartSpecialInteract(PlayerController player) { }

    /// The server says this to this thing alone.
    protected internal virtual void OnServerMessage(TriggerClientEventNtf told) { }

    /// <summary>A flag has come to the thing, or has gone from it.</summary>
    protected internal virtual void OnFlagChange(int flag, bool isOn) { }

    /// <summary>Another thing has sent this one a message.</summary>
    protected internal virtual void OnMessage(NetObject from) { }

    /// <summary>A vehicle has driven into it.</summary>
    protected internal virtual void OnCollisionMessage(Vehicles.Vehicle vehicle, in Engine.Physics.Contact contact) { }

    /// <summary>Tells another thing that something has happened here.</summary>
    protected void SendMessage(ulong netId)
    {
        if (Thing is { } own)
            NetObjectManager.Query(netId).Alive()?.Get<FSCHandler>()?.OnMessage(own);
    }

    /// <summary>The player is busy with this thing alone, in this movement, and looks at it.</summary>
    protected void SwitchState(PlayerController player, string movement)
    {
        var way = (Transform.Position - player.Transform.Position) with { Y = 0 };
        if (way.LengthSquared() > 0.01f)
            player.SetRotation(Angles.Looking(way, Vector3.UnitY));
        player.FsmComp.ChangeState<NewInteractState>();
        player.FsmComp.GetState<NewInteractState>()!.Play(movement);
    }

    /// <summary>The player is free again. Whatever has taken him away meanwhile has its own way on.</summary>
    protected static void ClearState(PlayerController player)
    {
        if (player.Alive() != null && player.FsmComp.CurrentState is NewInteractState)
            player.FsmComp.ChangeState<MoveState>();
    }

    /// It decides what comes of it.
    protected void TriggerServerEvent(int type, params ReadOnlySpan<int> values)
    {
        var told = new TriggerServerEventReq { EventType = type, ReceiverEntity = Thing?.NetId ?? 0 };
        foreach (var value in values)
            told.IntParamList.Add(value);
        NetCmd.TriggerServerEvent(told);
    }

    /// The player stops two marks that run towards each other, so many seconds for each run. From 1 for the best to 4 for a miss.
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
