using Veyra.Config;

namespace Veyra.World.Interaction;

/// <summary>A piece of what was in a crate. It flies out of the crate and comes to lie where the server has it. If its row in the table Item says
/// so, it then glides to the player who has opened the crate and goes into the bag.</summary>
public sealed class ScatteredFind : Behaviour
{
    /// <summary>Seconds of the flight, its height in metres, and metres from the ground to the crate's opening.</summary>
    const float Flight = 0.55f, Arc = 0.7f, Opening = 0.6f;

    /// <summary>Metres at which it begins to glide and has arrived, shares of the way in a second, and metres from feet to bag.</summary>
    const float Near = 2.8f, Arrival = 0.6f, Speed = 12.5f, Bag = 1;

    /// <summary>Metres around a piece in which its crate stands.</summary>
    const float ToCrate = 1.5f;

    NetObject thing = null!;
    Vector3 start, place;
    float time;
    bool snaps, isAsked;

    /// <summary>Lets the thing fly if it is kept for whoever has just opened a crate.</summary>
    internal static void Begin(NetObject thing)
    {
        if (thing.Data?.GASData is not { } state)
            return;
        foreach (var context in state.Contexts.Values)
            if (context.CfgId == ConfigConst.GameplayFlag.GAS_BEHAVIOR_NORMAL_PICKUPPROTECTION
                && ConfigLoader.ItemMap.TryGetValue(thing.AssetFlag, out var item))
            {
                thing.Object.Add<ScatteredFind>().Prepare(thing, item.snap && context.CasterEntity == DataManager.PlayerEntityId);
                return;
            }
    }

    void Prepare(NetObject thing, bool snaps)
    {
        (this.thing, this.snaps) = (thing, snaps);
        start = place = thing.Transform.Position;
        var nearest = ToCrate;
        foreach (var other in NetObjectManager.Objects.Values)
            if (other.Alive() != null && other.HasFlag(ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED)
                && Vector3.Distance(other.Transform.Position, place) is var away && away < nearest)
                (nearest, start) = (away, other.Transform.Position + Vector3.UnitY * Opening);
        if (start == place)
            time = Flight;
        else
            thing.Transform.Position = start;
    }

    protected override void Update()
    {
        if (time < Flight)
        {
            time = Math.Min(time + Time.Delta, Flight);
            var share = time / Flight;
            Transform.Position = Vector3.Lerp(start, place, share) + Vector3.UnitY * (4 * Arc * share * (1 - share));
            return;
        }
        if (!snaps)
        {
            IsEnabled = false;
            return;
        }
        if (isAsked)
            return;
        var goal = Goal();
        Transform.Position += (goal - Transform.Position) * Math.Min(Speed * Time.Delta, 1);
        if (goal != place && Vector3.Distance(Transform.Position, goal) < Arrival)
            Collect().Forget();
    }

    /// <summary>The bag of the player, or its place on the ground while the player is far away or can't take it.</summary>
    Vector3 Goal() => PlayerManager.Controller.Alive() is { Data.BaseStatus: not ({ IsDead: true } or { IsArrested: true }) } player
        && Vector3.Distance(player.Transform.Position, place) < Near ? player.Transform.Position + Vector3.UnitY * Bag : place;

    /// <summary>What finds no room in the bag lies on the ground again, to be taken by hand.</summary>
    async Task Collect()
    {
        isAsked = true;
        if (await PlayerManager.Controller!.PlayerNewInteractComp.Collect(thing) || this.Alive() == null)
            return;
        Transform.Position = place;
        IsEnabled = false;
    }
}
