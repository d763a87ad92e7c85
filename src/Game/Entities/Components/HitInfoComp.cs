/*
 * Hands a hit to the registered handlers, sorted by the part that the owner plays in it.
 * ProcessThisFrameHitData compares the owner's NetId with target and attacker, then lets each
 * handler judge the hit by its own condition. While enabled it also listens for OnDead on the
 * owner's EventComp and keeps that hit as KillInfo.
 */
using Engine;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Lib;
using Veyra.MLogRuntime;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Where the server's hits reach an entity. Each entity is told of all hits and finds its own.
public sealed class HitInfoComp : Comp
{
    readonly List<IHitInfoHandler> _hitInfoHandlers = [];

    public new Controller? Owner { get; private set; }

    /// The hit that killed him last.
    public HitData? KillInfo { get; set; }

    public void RegisterHitInfoHandler(IHitInfoHandler handler)
    {
        // A handler listed twice would be told twice of the same hit.
        if (!_hitInfoHandlers.Contains(handler))
            _hitInfoHandlers.Add(handler);
    }

    public void UnregisterHitInfoHandler(IHitInfoHandler handler) => _hitInfoHandlers.Remove(handler);

    public void ProcessThisFrameHitData(HitData hit)
    {
        if (Owner.Alive() is not { } owner)
            return;
        if (hit.TargetEntity == owner.NetId)
            Tell(handler => handler.OnBeHit(hit));
        if (hit.AttackEntity == owner.NetId)
            Tell(handler => handler.OnHitOther(hit));
        // Does not depend on the two checks above: if the owner hits himself, one handler can get
        // all three calls.
        Tell(handler =>
        {
            if (handler.CheckHitCondition(hit, owner))
                handler.OnHitCondition(hit);
        });
    }

    protected override void OnAdd(ICompOwner owner) => Owner = owner as Controller;

    protected override void OnEnable() => Owner?.GetComp<EventComp>()?.Subscribe<HitData>(EventId.OnDead, OnDead);

    protected override void OnDisable() => Owner?.GetComp<EventComp>()?.Unsubscribe<HitData>(EventId.OnDead, OnDead);

    protected override void OnClear()
    {
        _hitInfoHandlers.Clear();
        (KillInfo, Owner) = (null, null);
    }

    void OnDead(HitData hit) => KillInfo = hit;

    /// One that fails keeps the others from nothing, and may leave while he is told.
    void Tell(Action<IHitInfoHandler> call)
    {
        // Goes backwards and looks at the count again after each call. If the last of three
        // removes itself, i is 2 and the count 2, so the next is 1; if the list was emptied, the
        // next is -1 and the loop ends.
        for (var i = _hitInfoHandlers.Count - 1; i >= 0; i = Math.Min(i, _hitInfoHandlers.Count) - 1)
            try
            {
                call(_hitInfoHandlers[i]);
            }
            catch (Exception exception)
            {
                MLog.Exception(exception, nameof(HitInfoComp));
            }
    }
}
