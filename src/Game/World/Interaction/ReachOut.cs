namespace Veyra.World.Interaction;

/// <summary>Plays a hand movement towards an object. A standing player also turns to it. Other players see the movement.</summary>
sealed class ReachOut(PlayerController player)
{
    /// <summary>Share of the remaining turn that the player covers in each sixtieth of a second.</summary>
    const float Share = 0.25f;

    /// <summary>Seconds for turning to the object.</summary>
    const float TurnTime = 0.3f;

    Vector3 way;
    float left;

    internal void To(NetObject thing, bool liesOnGround)
    {
        var movement = liesOnGround ? HandInPassing.PickUp : HandInPassing.Press;
        way = (thing.Transform.Position - player.Transform.Position) with { Y = 0 };
        left = way.LengthSquared() > 0.01f ? TurnTime : 0;
        player.SetCurrentInteractTransitionPath(movement);
        HandInPassing.Show(player.AnimationComp, movement, () =>
        {
            if (player.Alive() != null && player.CurrentInteractTransitionPath == movement)
                player.SetCurrentInteractTransitionPath(null);
        });
    }

    internal void Update(float deltaTime)
    {
        if (left <= 0)
            return;
        left -= deltaTime;
        if (player.InputComp.IsMoving || player.FsmComp.CurrentState is not (MoveState or CrouchState))
            left = 0;
        else
            player.SetRotation(System.Numerics.Quaternion.Slerp(player.Transform.Rotation, Angles.Looking(way, Vector3.UnitY),
                AnimationComp.Ease(0, 1, Share, deltaTime)));
    }
}
