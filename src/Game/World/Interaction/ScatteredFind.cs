using Veyra.Config;

namespace Veyra.World.Interaction;

/// <summary>
/// An item that flies out of an opened crate to its place on the ground. If its row in the table Item has <c>snap</c>, it then glides into
/// the bag of the player who opened the crate.
/// </summary>
public sealed class ScatteredFind : Behaviour
{
    /// <summary>Seconds of the flight out of the crate.</summary>
    const float Flight = 0.55f;

    /// <summary>Height of the flight's arc in metres.</summary>
    const float Arc = 0.7f;

    /// <summary>Height of the crate's opening in metres.</summary>
    const float Opening = 0.6f;

    /// <summary>Distance in metres between the player and the item's place within which the item glides to the player.</summary>
    const float Near = 2.8f;

    /// <summary>Distance in metres to the player's bag within which the item counts as having arrived.</summary>
    const float Arrival = 0.6f;

    /// <summary>Rate at which the item approaches its goal, per second.</summary>
    const float Speed = 12.5f;

    /// <summary>Height of the bag above the player's feet in metres.</summary>
    const float Bag = 1;

    /// <summary>Maximum distance in metres between the item and the crate that it came from.</summary>
    const float ToCrate = 1.5f;

    NetObject thing = null!;
    Vector3 start, place;
    float time;
    bool snaps, isAsked;

    /// <summary>Starts the flight if the item is reserved for the player who has just opened a crate.</summary>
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

    /// <summary>
    /// Returns the position of the player's bag, or the item's place on the ground if the player is too far away or can't take it.
    /// </summary>
    Vector3 Goal() => PlayerManager.Controller.Alive() is { Data.BaseStatus: not ({ IsDead: true } or { IsArrested: true }) } player
        && Vector3.Distance(player.Transform.Position, place) < Near ? player.Transform.Position + Vector3.UnitY * Bag : place;

    /// <summary>Puts the item into the bag. If the bag is full, the item returns to the ground and can be taken by hand.</summary>
    async Task Collect()
    {
        isAsked = true;
        if (await PlayerManager.Controller!.PlayerNewInteractComp.Collect(thing) || this.Alive() == null)
            return;
        Transform.Position = place;
        IsEnabled = false;
    }
}
