/*
 * Ties a character's limbs to a seat's targets with Take and frees them with LetGo. The body field
 * remembers who is held, so Take can free the previous body before it holds a new one.
 */
using Engine.Animation;

namespace Veyra.World.Player;

/// <summary>Keeps the hands and feet of a character on the grips and pedals of a seat.</summary>
public sealed class LimbsOnSeat
{
    FullBodyIk? body;

    public void Take(FullBodyIk? body, Seat seat)
    {
        LetGo();
        // Only the left targets decide: a seat lacking both leaves the limbs to the animation.
        if (body.Alive() is not { } ik || seat is { LeftPedalIKTarget: null, HandleLeftIKTarget: null })
            return;
        this.body = ik;
        ik.Weight = 1;
        Hold(ik.LeftFoot, seat.LeftPedalIKTarget);
        Hold(ik.RightFoot, seat.RightPedalIKTarget);
        Hold(ik.LeftHand, seat.HandleLeftIKTarget);
        Hold(ik.RightHand, seat.HandleRightIKTarget);
    }

    public void LetGo()
    {
        if (body.Alive() is { } ik)
        {
            foreach (var limb in (ReadOnlySpan<Effector>)[ik.LeftFoot, ik.RightFoot, ik.LeftHand, ik.RightHand])
                Hold(limb, null);
            ik.Weight = 0;
        }
        body = null;
    }

    /// <summary>
    /// A missing target also takes the weight away, so that limb follows the animation again.
    /// </summary>
    static void Hold(Effector limb, Transform? target) => (limb.Target, limb.PositionWeight) = (target, target == null ? 0 : 1);
}
