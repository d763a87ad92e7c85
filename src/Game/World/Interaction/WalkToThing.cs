namespace Veyra.World.Interaction;

/// <summary>
/// Walks the player to the place where an object is used, and around the object if necessary. People who stand in the way don't block the
/// player. Any movement input cancels the walk.
/// </summary>
sealed class WalkToThing(PlayerController player)
{
    /// <summary>Distance in metres to the place within which the player counts as having arrived.</summary>
    const float Arrival = 0.2f;

    /// <summary>Distance in metres to the place within which the player walks slowly.</summary>
    const float SlowDistance = 0.9f;

    /// <summary>Seconds without progress after which the way counts as blocked.</summary>
    const float Patience = 1;

    /// <summary>
    /// Seconds without progress after which a player within <see cref="ArmLength"/> of the place counts as having arrived.
    /// </summary>
    const float ShortPatience = 0.15f;

    /// <summary>Distance in metres to the place within which a player who is blocked can still use the object.</summary>
    const float ArmLength = 0.75f;

    /// <summary>Distance in metres by which the player must come closer for it to count as progress.</summary>
    const float Progress = 0.03f;

    /// <summary>Seconds without progress after which the player can pass through people.</summary>
    const float Politeness = 0.25f;

    /// <summary>Distance in metres that the player keeps from the object while walking around it.</summary>
    const float Berth = 0.3f;

    /// <summary>
    /// Angle in radians, seen from the object's centre, between the player and the point that the player walks to on the way around the
    /// object.
    /// </summary>
    const float Ahead = 0.7f;

    Vector3 middle, place;
    System.Numerics.Quaternion turn;
    Action? arrived;
    Action<bool>? givenUp;
    float nearest, waited;

    /// <summary>
    /// Direction around the object, seen from above: 1 clockwise, -1 anticlockwise. If one way is blocked, the other is tried once.
    /// </summary>
    int side;
    bool isOtherWay;

    /// <summary>
    /// True after the straight way was blocked, for example by the end of a bench, until the player is in front of the object. Happens once
    /// per walk.
    /// </summary>
    bool isDetour;
    bool hadDetour;

    internal bool IsWalking => arrived != null;

    /// <summary>
    /// Starts the walk. <paramref name="middle"/> is the centre of the object. <paramref name="givenUp"/> gets true if an obstacle was in
    /// the way, false if the player cancelled.
    /// </summary>
    internal void Begin(Vector3 middle, Vector3 place, System.Numerics.Quaternion turn, Action arrived, Action<bool> givenUp)
    {
        (this.middle, this.place, this.turn, this.arrived, this.givenUp) = (middle, place, turn, arrived, givenUp);
        (nearest, waited, side, isOtherWay, isDetour, hadDetour) = (float.MaxValue, 0, 0, false, false, false);
    }

    internal void Update(float deltaTime)
    {
        if (!IsWalking)
            return;
        var way = (place - player.Transform.Position) with { Y = 0 };
        var distance = way.Length();
        var left = distance;
        isDetour &= !IsInFront();
        var isStraight = !isDetour && !IsBehind(way);
        if (!isStraight)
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
        if (waited > Patience && isStraight && !hadDetour && !IsInFront())
            (nearest, waited, isDetour, hadDetour) = (float.MaxValue, 0, true, true);
        else if (waited > Patience && side != 0 && !isOtherWay)
            (nearest, waited, side, isOtherWay) = (float.MaxValue, 0, -side, true);
        if (waited > Patience || player.FsmComp.CurrentState is not (MoveState or CrouchState))
        {
            GiveUp(isBarred: waited > Patience);
            return;
        }
        player.MoveComp.SetCustomForward(Vector3.Normalize(way));
        player.InputComp.SetInput(new(0, distance < SlowDistance ? PlayerInputComp.WalkLength * 0.9f : 1));
    }

    /// <summary>Returns true if the straight way leads through the object.</summary>
    bool IsBehind(Vector3 way)
    {
        const float near = 0.9f;
        var (from, to) = ((player.Transform.Position - middle) with { Y = 0 }, (place - middle) with { Y = 0 });
        var share = -Vector3.Dot(from, way) / Math.Max(way.LengthSquared(), 1e-6f);
        return share is > 0 and < 1 && (from + way * share).LengthSquared() < to.LengthSquared() * near * near;
    }

    /// <summary>
    /// Returns true if the player is on the same side of the object as the place, and farther from the object. Always true if the place is
    /// the object's centre.
    /// </summary>
    bool IsInFront()
    {
        var (from, to) = ((player.Transform.Position - middle) with { Y = 0 }, (place - middle) with { Y = 0 });
        return Vector3.Dot(from, to) >= to.Length() * (to.Length() + Berth / 2);
    }

    /// <summary>Returns the next direction around the object, and the remaining distance in metres.</summary>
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
