namespace Veyra.World.Interaction;

/// <summary>Walks the player to where a thing is used, and round the thing if the player stands behind it. People who sit or stand so close
/// that there is no way round them don't stop the player. Whoever pushes a stick or a key has changed his mind.</summary>
sealed class WalkToThing(PlayerController player)
{
    /// Metres: there, and where he slows down.
    const float Arrival = 0.2f, SlowDistance = 0.9f;

    /// Seconds without getting nearer, after which something stands in his way; so near, it is the thing itself, and he reaches over.
    const float Patience = 1, ShortPatience = 0.15f, ArmLength = 0.75f;

    /// How much nearer counts.
    const float Progress = 0.03f;

    /// Seconds without getting nearer, after which people no longer stop him.
    const float Politeness = 0.25f;

    /// Metres that he keeps from it on the way round, and how far he looks ahead there, in radians.
    const float Berth = 0.3f, Ahead = 0.7f;

    Vector3 middle, place;
    System.Numerics.Quaternion turn;
    Action? arrived;
    Action<bool>? givenUp;
    float nearest, waited;

    /// 1 round it to the right, seen from above, -1 to the left. Where that is barred he tries the other way, once.
    int side;
    bool isOtherWay;

    internal bool IsWalking => arrived != null;

    /// The middle is that of the thing. Whoever gives up says whether something was in the way.
    internal void Begin(Vector3 middle, Vector3 place, System.Numerics.Quaternion turn, Action arrived, Action<bool> givenUp)
    {
        (this.middle, this.place, this.turn, this.arrived, this.givenUp) = (middle, place, turn, arrived, givenUp);
        (nearest, waited, side, isOtherWay) = (float.MaxValue, 0, 0, false);
    }

    internal void Update(float deltaTime)
    {
        if (!IsWalking)
            return;
        var way = (place - player.Transform.Position) with { Y = 0 };
        var distance = way.Length();
        var left = distance;
        if (IsBehind(way))
            (way, left) = GoRound();
        (nearest, waited) = left < nearest - Progress ? (left, 0) : (nearest, waited + deltaTime);
        player.MoveComp.PassesPeople |= waited > Politeness;
        if (distance <= Arrival || distance <= ArmLength && waited > ShortPatience)
        {
            var next = arrived!;
            Stop();
            player.Motor.SetPositionAndRotation(place with { Y = player.Transform.Position.Y }, turn);
            next();
            return;
        }
        if (waited > Patience && side != 0 && !isOtherWay)
            (nearest, waited, side, isOtherWay) = (float.MaxValue, 0, -side, true);
        if (waited > Patience || player.FsmComp.CurrentState is not (MoveState or CrouchState))
        {
            GiveUp(isBarred: waited > Patience);
            return;
        }
        player.MoveComp.SetCustomForward(Vector3.Normalize(way));
        player.InputComp.SetInput(new(0, distance < SlowDistance ? PlayerInputComp.WalkLength * 0.9f : 1));
    }

    /// The straight way leads through the thing.
    bool IsBehind(Vector3 way)
    {
        const float near = 0.9f;
        var (from, to) = ((player.Transform.Position - middle) with { Y = 0 }, (place - middle) with { Y = 0 });
        var share = -Vector3.Dot(from, way) / Math.Max(way.LengthSquared(), 1e-6f);
        return share is > 0 and < 1 && (from + way * share).LengthSquared() < to.LengthSquared() * near * near;
    }

    /// Where to, and how many metres are left.
    (Vector3 Way, float Left) GoRound()
    {
        var (from, to) = ((player.Transform.Position - middle) with { Y = 0 }, (place - middle) with { Y = 0 });
        var here = MathF.Atan2(from.X, from.Z);
        var rest = MathF.IEEERemainder(MathF.Atan2(to.X, to.Z) - here, MathF.Tau);
        if (side == 0)
            side = rest < 0 ? -1 : 1;
        if (rest * side < 0)
            rest += side * MathF.Tau;
        var reach = Math.Max(from.Length(), to.Length() + Berth);
        var (sin, cos) = MathF.SinCos(here + side * Ahead);
        return (new Vector3(sin, 0, cos) * reach - from, MathF.Abs(rest) * reach);
    }

    internal void GiveUp(bool isBarred = false)
    {
        if (!IsWalking)
            return;
        var next = givenUp!;
        Stop();
        next(isBarred);
    }

    void Stop()
    {
        (arrived, givenUp, player.MoveComp.PassesPeople) = (null, null, false);
        player.MoveComp.SetCustomForward(default);
        player.InputComp.SetInput(default);
    }
}
