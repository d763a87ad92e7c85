using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>Passes the server's hits to the handlers of an entity. Each entity receives all hits and selects its own.</summary>
public sealed class HitInfoComp : Comp
{
    readonly List<IHitInfoHandler> hitInfoHandlers = [];

    public new Controller? Owner { get; private set; }

    /// <summary>The hit that last killed the entity.</summary>
    public HitData? KillInfo { get; set; }

    public void RegisterHitInfoHandler(IHitInfoHandler handler)
    {
        if (!hitInfoHandlers.Contains(handler))
            hitInfoHandlers.Add(handler);
    }

    public void UnregisterHitInfoHandler(IHitInfoHandler handler) => hitInfoHandlers.Remove(handler);

    /// <summary>Passes a hit to all handlers, even if one of them throws. Handlers may be removed during the call.</summary>
    public void ProcessThisFrameHitData(HitData hit)
    {
        if (Owner.Alive() is not { } owner)
            return;
        for (var i = 0; i < hitInfoHandlers.Count;)
        {
            var handler = hitInfoHandlers[i];
            try
            {
                Tell(handler, hit, owner);
            }
            catch (Exception exception)
            {
                MLog.Exception(exception, nameof(HitInfoComp));
            }
            if (i < hitInfoHandlers.Count && hitInfoHandlers[i] == handler)
                i++;
        }
    }

    protected override void OnAdd(ICompOwner owner) => Owner = owner as Controller;

    protected override void OnEnable() => Owner?.GetComp<EventComp>()?.Subscribe(EntityEventId.OnDead, OnDead);

    protected override void OnDisable() => Owner?.GetComp<EventComp>()?.Unsubscribe(EntityEventId.OnDead, OnDead);

    protected override void OnClear()
    {
        hitInfoHandlers.Clear();
        KillInfo = null;
        Owner = null;
    }

    void OnDead(HitData? hit) => KillInfo = hit;

    static void Tell(IHitInfoHandler handler, HitData hit, Controller owner)
    {
        if (hit.TargetEntity == owner.NetId)
            handler.OnBeHit(hit);
        if (hit.AttackEntity == owner.NetId)
            handler.OnHitOther(hit);
        if (handler.CheckHitCondition(hit, owner))
            handler.OnHitCondition(hit);
    }
}
