using System.Numerics;
using Engine.Animation;
using Engine.Physics;

namespace Veyra.World.Player;

/// Keeps a hand on a car's door while that swings, as long as the arm reaches it.
public sealed class HandOnDoor
{
    /// Metres: from the door's rear edge and its upper one to where one grips it, and from there to a wrist.
    const float Rear = 0.14f, Top = 0.12f, Wrist = 0.08f;

    /// Metres in which an arm that is long enough takes hold.
    const float Slack = 0.12f;

    const float Speed = 14;

    FullBodyIk? body;
    CarDoor? door;
    Vector3 grip;
    bool isRight;
    float weight;

    /// From inside the hand at the door's side, from outside the one that is nearer to its handle.
    public void Take(FullBodyIk? body, CarDoor? door, bool isRight, bool isInside)
    {
        LetGo();
        if (door?.Get<BoxCollider>() is not { } box)
            return;
        var outwards = door.openDirection is CarDoor.DoorPosition.FR or CarDoor.DoorPosition.RR ? 1 : -1;
        (this.body, this.door, this.isRight) = (body, door, isRight);
        grip = box.Center + new Vector3((box.Size.X / 2 + Wrist) * outwards * (isInside ? -1 : 1),
            box.Size.Y / 2 - Top, Rear - box.Size.Z / 2);
    }

    /// After both have moved. He may hold it only for a part of his movement.
    public void Follow(bool holds)
    {
        if (body.Alive() is not { } ik || door.Alive() is not { } panel || (isRight ? ik.Bones.RightArm : ik.Bones.LeftArm) is not { } arm)
            return;
        var place = panel.Transform.ToWorld(grip);
        var reach = (arm.Length + Slack - Vector3.Distance(arm.Upper.Position, place)) / Slack;
        weight += ((holds ? Math.Clamp(reach, 0, 1) : 0) - weight) * (1 - MathF.Exp(-Speed * Time.Delta));
        var hand = isRight ? ik.RightHand : ik.LeftHand;
        if (weight < hand.PositionWeight && weight < 0.02f)
            return;
        ik.Weight = 1;
        (hand.Position, hand.PositionWeight) = (place, weight);
    }

    public void LetGo()
    {
        if (body.Alive() is { } ik)
            (isRight ? ik.RightHand : ik.LeftHand).PositionWeight = 0;
        (body, door, weight) = (null, null, 0);
    }
}
