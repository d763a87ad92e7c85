namespace CitySim.Core;

/// <summary>Lends solid bodies from a pool to the entities near the player. A body joins its owner before the next physics step.</summary>
public abstract class BodySystem : GameSystem
{
    readonly List<CityBody> lent = [], free = [];
    Query owners = null!;

    /// <summary>
    /// Distance in metres from the player's camera within which an entity gets a body. It loses the body at 1.2 times this distance.
    /// </summary>
    protected abstract float Near { get; }

    protected abstract Query FindOwners();

    /// <summary>Returns the kind of body that the entity needs. Bodies are reused only for entities of the same kind.</summary>
    protected abstract int KindOf(Entity owner);

    /// <summary>Returns false as soon as the entity has to give its body back.</summary>
    protected virtual bool NeedsBody(Entity owner) => World.Exists(owner);

    protected abstract CityBody Make(Entity owner, int kind);

    /// <summary>Moves the body to its owner. Called once per physics step.</summary>
    protected virtual void Move(CityBody body)
    {
        var place = World.Read<LocalTransform>(body.Owner);
        body.Body.MoveTo(place.Position, place.Rotation);
    }

    /// <summary>Called when the owner no longer exists, needs no body, or is too far away.</summary>
    protected virtual void Release(CityBody body) => body.Leave();

    protected override void OnCreate()
    {
        Require<CullPointTag>();
        owners = FindOwners();
    }

    protected override void OnUpdate()
    {
        var center = World.CullPoint;
        var near = Near;
        for (var i = lent.Count - 1; i >= 0; i--)
            if (!NeedsBody(lent[i].Owner) || !IsWithin(near * 1.2f, World.Read<LocalTransform>(lent[i].Owner).Position))
                TakeBack(i);
        foreach (var rows in owners)
        {
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
                if (IsWithin(near, transforms[i].Position) && !HasBody(rows.Entities[i]))
                    Lend(rows.Entities[i]);
        }
        foreach (var body in lent)
            Move(body);

        bool IsWithin(float distance, Vector3 place) => Vector3.DistanceSquared(place, center) < distance * distance;
    }

    protected override void OnStopRunning()
    {
        for (var i = lent.Count - 1; i >= 0; i--)
            TakeBack(i);
    }

    protected override void OnDestroy()
    {
        foreach (var body in free)
            body.Object.Destroy();
    }

    bool HasBody(Entity owner)
    {
        foreach (var body in lent)
            if (body.Owner == owner)
                return true;
        return false;
    }

    void Lend(Entity owner)
    {
        var kind = KindOf(owner);
        var at = free.Count - 1;
        while (at >= 0 && free[at].Kind != kind)
            at--;
        var body = at < 0 ? Make(owner, kind) : free[at];
        if (at >= 0)
            free.RemoveAt(at);
        // If the owner moves in physics steps, its body starts at the previous position, so that the first update gives the body the
        // owner's speed.
        if (World.TryRead<PreviousTransform>(owner, out var before))
            body.Join(World, owner, before.Position, before.Rotation);
        else
            body.Join(World, owner, World.Read<LocalTransform>(owner).Position, Quaternion.Identity);
        lent.Add(body);
    }

    void TakeBack(int at)
    {
        Release(lent[at]);
        free.Add(lent[at]);
        lent.RemoveAt(at);
    }
}
