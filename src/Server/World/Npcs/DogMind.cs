using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Lets a dog follow its owner. When the owner stops or dies, the dog waits there. Then it follows the person who replaces the owner.
/// </summary>
sealed class DogMind(Npc body, Npc owner, Neighbours city) : Mind(body)
{
    /// <summary>Milliseconds by which the dog is behind its owner on their round.</summary>
    const long Behind = 1100;

    /// <summary>Distance in metres between the owner and the place where the dog sits down.</summary>
    const float Beside = 1.1f;

    /// <summary>Start time of the owner's round that the dog is following; null if the owner isn't on one.</summary>
    long? followed;

    internal override void Think(double now)
    {
        if (owner.IsGone && city.FindOwner(Body.Row) is { } next)
            owner = next;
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
