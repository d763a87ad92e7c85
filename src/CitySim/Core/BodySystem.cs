namespace CitySim.Core;

/// Lends bodies to those near the player. They arrive with the coming physics step where their owners are already.
public abstract class BodySystem : GameSystem
{
    readonly List<CityBody> lent = [], free = [];
    Query owners = null!;

    /// Metres from the player's camera at which somebody gets a body; a little beyond he gives it back.
    protected abstract float Near { get; }

    protected abstract Query FindOwners();

    /// Those of one kind can take each other's bodies.
    protected abstract int KindOf(Entity owner);

    /// Once it is false he gives his body back.
    protected virtual bool NeedsBody(Entity owner) => World.Exists(owner);

    protected abstract CityBody Make(Entity owner, int kind);

    /// Once in each step.
    protected virtual void Move(CityBody body)
    {
        var place = World.Read<LocalTransform>(body.Owner);
        body.Body.MoveTo(place.Position, place.Rotation);
    }

    /// Its owner has gone, or is too far away.
    protected virtual void Release(CityBody body) => body.Leave();

    protected override void OnCreate()
    {
        Require<CullPointTag>();
        owners = FindOwners();
    }

    protected override void OnUpdate()
    {
        var center = World.Read<LocalTransform>(World.EntityOf<CullPointTag>()).Position;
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
        // Where a step has a start, the body begins there.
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
