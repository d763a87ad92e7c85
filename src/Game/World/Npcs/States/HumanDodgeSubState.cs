using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// <summary>
/// The NPC avoids a car or a running player, with one of seven animations, chosen by the threat's direction and speed. After a dive it gets
/// up again.
/// </summary>
public sealed class HumanDodgeSubState : HumanReflexSubState
{
    /// <summary>Angle in degrees up to which the threat counts as in front.</summary>
    const float Ahead = 45;

    /// <summary>Angle in degrees from which the threat counts as behind.</summary>
    const float Behind = 135;

    bool isFlat;

    /// <summary>Direction and distance of the movement in metres.</summary>
    public Vector3 Way { get; set; }

    /// <summary>Position of the threat.</summary>
    public Vector3 From { get; set; }

    public bool IsFast { get; set; }

    public override bool IsDown => isFlat;

    public override void OnEnter()
    {
        base.OnEnter();
        var isRight = TurnTo(Way) > 0;
        (var movement, isFlat) = (MathF.Abs(TurnTo(From - Owner.Transform.Position)), IsFast) switch
        {
            (< Ahead, true) => (isRight ? Key.ReactionPounceRight : Key.ReactionPounceLeft, true),
            (< Ahead, false) => (Key.ReactionWalkBack, false),
            (> Behind, _) => (isRight ? Key.ReactionDodgeRight : Key.ReactionDodgeLeft, false),
            (_, true) => (Key.ReactionPounceFront, true),
            _ => (Key.ReactionJumpBack, false),
        };
        Face(isFlat ? Way : -Way);
        Carry(Way, isFlat ? 0.55f : 0.5f);
        PlayOnce(movement);
    }

    protected override void End()
    {
        if (!isFlat)
        {
            base.End();
            return;
        }
        isFlat = false;
        PlayOnce(Key.GetUpFront);
    }

    /// <summary>Returns the angle in degrees to this direction, positive to the right.</summary>
    float TurnTo(Vector3 way) => Angles.Difference(MonsterTransformComp.YawOf(Owner.Transform.Forward), MonsterTransformComp.YawOf(way));
}
