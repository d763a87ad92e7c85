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
