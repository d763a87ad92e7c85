using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Combat;

/// <summary>
/// Places both hands on a gun and aims it: long guns from the shoulder, pistols in front of the eyes. Applied on top of any animation.
/// </summary>
public sealed class GunPose(Controller owner)
{
    /// <summary>Rate at which the gun is raised, per second.</summary>
    const float RaiseSpeed = 14;

    /// <summary>Rate at which the gun is lowered, per second.</summary>
    const float LowerSpeed = 8;

    /// <summary>Maximum rotation of the back in degrees.</summary>
    const float Twist = 70;

    /// <summary>Angle in degrees by which the fingers close.</summary>
    const float Grip = 62;

    BodyBones? bones;
    Transform? rightFingers, leftFingers, rightHolder, leftHolder;
    float raised, ready;

    /// <summary>How far the gun is raised, from 0 to 1.</summary>
    public float Raised => raised;

    /// <summary>Applies the pose. <paramref name="reload"/> is the progress of reloading, negative when not reloading.</summary>
    internal void Apply(RemoteWeapon? gun, Vector3 target, bool isRaised, bool isReady, float reload)
    {
        if (!FindBones() || bones!.RightArm is not { } right || bones.LeftArm is not { } left)
            return;
        owner.GetComp<FlinchComp>()?.Apply(bones);
        var isLong = gun?.CfgInfo.bothHands == true;
        raised = Move(raised, gun != null && isRaised ? 1 : 0);
        ready = Move(ready, gun != null && (isLong && isReady || reload >= 0) ? 1 : 0);
        var weight = Math.Max(raised, ready);
        if (gun?.WeaponAccessory.Find("RightHandIK") is not { } handle)
            return;
        Close(rightFingers, 1);
        if (weight < 0.01f)
            return;

        var body = owner.Transform;
        var middle = (right.Upper.Position + left.Upper.Position) / 2;
        var way = target - middle;
        var yaw = Math.Clamp(Angles.Difference(body.WorldAngles.Y, MathF.Atan2(way.X, way.Z) * Angles.ToDegrees), -Twist, Twist);
        var pitch = MathF.Atan2(way.Y, new Vector2(way.X, way.Z).Length());
        bones.Twist((yaw + (isLong ? 24 : 0)) * raised);
        if (bones.Spine is { } spine)
            spine.Rotation = Quaternion.CreateFromAxisAngle(body.Right, -pitch * 0.35f * raised) * spine.Rotation;

        // The position of the gun in the hand is constant.
        var inHand = Quaternion.Conjugate(right.End.Rotation) * handle.Rotation;
        var fromHand = Vector3.Transform(handle.Position - right.End.Position, Quaternion.Conjugate(right.End.Rotation));
        var (place, turn) = Hold(gun, isLong, right.Upper.Position, (right.Upper.Position + left.Upper.Position) / 2, target, reload);
        var hand = turn * Quaternion.Conjugate(inHand);
        right.Reach(place - Vector3.Transform(fromHand, hand), weight);
        right.End.Rotation = Quaternion.Slerp(right.End.Rotation, hand, weight);

        if (gun.WeaponAccessory.Find("LeftHandIK") is not { } support)
            return;
        var palm = leftHolder == null ? default : Vector3.Transform(leftHolder.LocalPosition, support.Rotation);
        left.Reach(LeftPlace(gun, support.Position, reload) - palm, weight);
        left.End.Rotation = Quaternion.Slerp(left.End.Rotation, support.Rotation, weight);
        Close(leftFingers, weight);
    }

    static float Move(float value, float goal) => value + (goal - value) * Smooth.Share(goal > value ? RaiseSpeed : LowerSpeed, Time.Delta);

    /// <summary>Returns the position of the right hand and the rotation of the gun.</summary>
    (Vector3 Place, Quaternion Turn) Hold(RemoteWeapon gun, bool isLong, Vector3 shoulder, Vector3 middle, Vector3 target, float reload)
    {
        var body = owner.Transform;
        var kick = MathF.Exp(-(float)gun.Gun.SinceShot / 0.07f) * (isLong ? 0.7f : 1);
        var from = isLong ? shoulder : middle + Vector3.UnitY * 0.1f;
        var aimed = Angles.Looking(target - from, Vector3.UnitY) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, -0.11f * kick);
        var ahead = Vector3.Transform(Vector3.UnitZ, aimed);
        var low = body.Rotation * Angles.ToRotation(reload >= 0 ? new Vector3(-22, -28, -18) : new Vector3(36, -46, 0));
        var stock = gun.WeaponAccessory.Find("Stock") is { } butt && gun.WeaponAccessory.Find("RightHandIK") is { } handle
            ? Vector3.Transform(butt.Position - handle.Position, Quaternion.Conjugate(handle.Rotation)) : default;
        var pocket = shoulder - body.Right * 0.045f + body.Forward * 0.05f;
        var up = isLong ? pocket - Vector3.Transform(stock, aimed) : from + ahead * 0.45f + body.Right * 0.02f;
        var down = isLong ? pocket - Vector3.UnitY * 0.10f + body.Forward * 0.04f - Vector3.Transform(stock, low) * (reload >= 0 ? 0.8f : 1)
            : middle - Vector3.UnitY * 0.14f + body.Forward * 0.30f + body.Right * 0.06f;
        var share = reload >= 0 ? 0 : raised;
        return (Vector3.Lerp(down, up, share) - ahead * (0.035f * kick), Quaternion.Slerp(low, aimed, share));
    }

    /// <summary>Returns the position of the left hand, which takes a new magazine from the belt while reloading.</summary>
    Vector3 LeftPlace(RemoteWeapon gun, Vector3 support, float reload)
    {
        if (reload < 0 || gun.WeaponAccessory.Find("Magazine") is not { } magazine || bones!.Hips is not { } hips)
            return support;
        var belt = hips.Position + owner.Transform.Forward * 0.14f - owner.Transform.Right * 0.16f;
        return reload switch
        {
            < 0.2f => Vector3.Lerp(support, magazine.Position, Even(reload / 0.2f)),
            < 0.45f => Vector3.Lerp(magazine.Position, belt, Even((reload - 0.2f) / 0.25f)),
            < 0.75f => Vector3.Lerp(belt, magazine.Position, Even((reload - 0.45f) / 0.3f)),
            _ => Vector3.Lerp(magazine.Position, support, Even((reload - 0.75f) / 0.25f)),
        };

        static float Even(float share) => share * share * (3 - 2 * share);
    }

    static void Close(Transform? fingers, float share)
    {
        if (fingers != null)
            fingers.LocalRotation = Quaternion.Slerp(fingers.LocalRotation,
                Quaternion.CreateFromAxisAngle(Vector3.UnitZ, (fingers.Object.Name[0] == 'R' ? -1 : 1) * Grip * Angles.ToRadians), share);
    }

    bool FindBones()
    {
        if (bones?.Hips.Alive() != null)
            return true;
        var found = new BodyBones(owner.Transform);
        if (found.Hips == null)
            return false;
        bones = found;
        (rightFingers, leftFingers) = (owner.Transform.FindDeep("RightFingers"), owner.Transform.FindDeep("LeftFingers"));
        (rightHolder, leftHolder) = (owner.Transform.FindDeep("weapon_holder"), owner.Transform.FindDeep("weapon_holder_l"));
        return true;
    }
}
