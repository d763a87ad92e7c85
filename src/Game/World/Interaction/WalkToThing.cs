namespace Veyra.World.Interaction;

/// Walks the player to where a thing is used. Whoever pushes a stick or a key has changed his mind.
sealed class WalkToThing(PlayerController player)
{
    /// Metres: there, and where he slows down.
    const float Arrival = 0.2f, SlowDistance = 0.9f;

    /// Seconds without getting nearer, after which something stands in his way; so near, it is the thing itself, and he reaches over.
    const float Patience = 1, ShortPatience = 0.15f, ArmLength = 0.75f;

    /// How much nearer counts.
    const float Progress = 0.03f;

    Vector3 place;
    System.Numerics.Quaternion turn;
    Action? arrived, givenUp;
    float nearest, waited;

    internal bool IsWalking => arrived != null;

    internal void Begin(Vector3 place, System.Numerics.Quaternion turn, Action arrived, Action givenUp)
    {
        (this.place, this.turn, this.arrived, this.givenUp) = (place, turn, arrived, givenUp);
        (nearest, waited) = (float.MaxValue, 0);
    }

    internal void Update(float deltaTime)
    {
        if (!IsWalking)
            return;
        var way = (place - player.Transform.Position) with { Y = 0 };
        var distance = way.Length();
        (nearest, waited) = distance < nearest - Progress ? (distance, 0) : (nearest, waited + deltaTime);
        if (distance <= Arrival || distance <= ArmLength && waited > ShortPatience)
        {
            var next = arrived!;
            Stop();
            player.Motor.SetPositionAndRotation(place with { Y = player.Transform.Position.Y }, turn);
            next();
            return;
        }
        if (waited > Patience || player.FsmComp.CurrentState is not (MoveState or CrouchState))
        {
            GiveUp();
            return;
        }
        player.MoveComp.SetCustomForward(way / distance);
        player.InputComp.SetInput(new(0, distance < SlowDistance ? PlayerInputComp.WalkLength * 0.9f : 1));
    }

    internal void GiveUp()
    {
        if (!IsWalking)
            return;
        var next = givenUp!;
        Stop();
        next();
    }

    void Stop()
    {
        arrived = givenUp = null;
        player.MoveComp.SetCustomForward(default);
        player.InputComp.SetInput(default);
    }
}
