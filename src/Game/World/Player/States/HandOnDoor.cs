using System.Numerics;
using Engine.Animation;
using Engine.Physics;

namespace Veyra.World.Player;

/// <summary>Keeps a hand on a moving car door while the arm can reach it.</summary>
public sealed class HandOnDoor
{
    /// <summary>Distance in metres from the door's rear edge to the grip.</summary>
    const float Rear = 0.14f;

    /// <summary>Distance in metres from the door's upper edge to the grip.</summary>
    const float Top = 0.12f;

    /// <summary>Distance in metres from the grip to the wrist.</summary>
    const float Wrist = 0.08f;

    /// <summary>Distance in metres over which the hand takes or loses its grip.</summary>
    const float Slack = 0.12f;

    const float Speed = 14;

    FullBodyIk? body;
    CarDoor? door;
    Vector3 grip;
    bool isRight;
    float weight;

    /// <summary>
    /// Starts holding the door. A character inside the car uses the hand beside the door, one outside the hand that is nearer to the
    /// handle.
    /// </summary>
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

    /// <summary>
    /// Updates the hand. Call it after the body and the door have moved. If <paramref name="holds"/> is false, the hand lets go.
    /// </summary>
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
