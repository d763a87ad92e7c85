using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// <summary>Out of the way of a car or of somebody who runs, in one of seven ways: by the side from which it comes, and by its speed. Whoever
/// throws himself down gets up again.</summary>
public sealed class HumanDodgeSubState : HumanReflexSubState
{
    /// <summary>Degrees from straight ahead within which he sees it before him, and from which it is behind him.</summary>
    const float Ahead = 45, Behind = 135;

    bool isFlat;

    /// Where to, in metres.
    public Vector3 Way { get; set; }

    /// <summary>The place of what he avoids.</summary>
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

    /// <summary>Degrees to the right by which he would have to turn to look there.</summary>
    float TurnTo(Vector3 way) => Angles.Difference(MonsterTransformComp.YawOf(Owner.Transform.Forward), MonsterTransformComp.YawOf(way));
}
