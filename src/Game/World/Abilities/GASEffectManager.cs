using Veyra.Protocol;

namespace Veyra.World.Abilities;

/// Says what effects of the server want done here. One whose host isn't there yet is tried again for a while.
public sealed class GASEffectManager : BaseManager<GASEffectManager>
{
    /// Frames.
    const int MostTries = 100;

    static readonly List<(GASContextData Context, int Tries)> waiting = [];

    internal static void Execute(GASContextData context)
    {
        if (!TryExecute(context))
            waiting.Add((context, 0));
    }

    protected override Task OnInit()
    {
        Listen(SceneCmd.TriggerClientEventNtf, static told =>
            NetEntityManager.Query(told.ReceiverEntity).Alive()?.GetComp<ActorComp>()?.OnClientEvent(told.EventType));
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        for (var i = waiting.Count - 1; i >= 0; i--)
            if (TryExecute(waiting[i].Context) || waiting[i].Tries >= MostTries)
                waiting.RemoveAt(i);
            else
                waiting[i] = waiting[i] with { Tries = waiting[i].Tries + 1 };
    }

    protected override void OnShutdown() => waiting.Clear();

    static bool TryExecute(GASContextData context)
    {
        if (NetEntityManager.Query(context.HostEntity).Alive() is not { } host)
            return false;
        if (context.CfgId == LaunchProjectileEffect.EffectId)
            LaunchProjectileEffect.Execute(context, host);
        EventManager.SendEvent(AbilityEvents.EffectBegins, context, host);
        return true;
    }
}
