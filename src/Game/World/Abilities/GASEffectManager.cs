using Veyra.Protocol;

namespace Veyra.World.Abilities;

/// <summary>Carries out the server's effects on this client. An effect whose host entity hasn't loaded yet is retried each frame.</summary>
public sealed class GASEffectManager : BaseManager<GASEffectManager>
{
    /// <summary>Number of frames for which an effect waits for its host entity.</summary>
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
