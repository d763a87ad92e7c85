using Veyra.Protocol;

namespace Veyra.Server.World;

/// Trots behind its owner. When something holds him up, it waits beside him.
sealed class DogMind(Npc body, Npc owner) : Mind(body)
{
    /// Milliseconds that it is behind him on his round, and metres at which it sits beside him.
    const long Behind = 1100;
    const float Beside = 1.1f;

    /// When the round began on which it is.
    long? followed;

    internal override void Think(double now)
    {
        if (owner.IsGone || owner.HasDied)
            return;
        if (owner.Control == NpcSyncState.WeakControl && owner.State.MonsterInfo!.WeakStateCmd is { } round)
        {
            if (round.PatrolStartTime == followed)
                return;
            followed = round.PatrolStartTime;
            var own = new NpcWeakStateCommand();
            own.CloneFrom(round);
            own.PatrolStartTime += Behind;
            Body.TellOrders(orders => (orders.SyncState, orders.WeakStateCmd) = (NpcSyncState.WeakControl, own));
            return;
        }
        followed = null;
        var way = owner.Place - Body.Place;
        var distance = way.Length();
        if (distance > Beside + 0.8f)
            Body.Go(owner.Place - way / distance * Beside, runs: distance > 4);
    }

    internal override void Rest(double now) => Think(now);
}
