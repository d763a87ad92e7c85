using Veyra.Protocol;
using Scene = Veyra.Server.World.Scene;

namespace Veyra.Server;

/// <summary>
/// A place behind an obstacle where a person can hide. <paramref name="Turn"/> is the direction towards the obstacle in degrees, <paramref
/// name="IsLeft"/> the side on which a person who faces it can lean out.
/// </summary>
sealed record Cover(float X, float Y, float Z, float Turn, bool IsHigh, bool IsLeft)
{
    internal Vector3 Place => new(X, Y, Z);

    /// <summary>
    /// Converts the place for clients. Behind a high obstacle people stand with their backs to it, so left and right are exchanged.
    /// </summary>
    internal EnterShelterParam ToProto() => new()
    {
        ShelterPos = Scene.Of(Place), ShelterDir = Scene.Of(IsHigh ? -Towards : Towards),
        ShelterType = IsHigh ? ShelterType.High : ShelterType.Low,
        FaceLeft = IsLeft != IsHigh,
    };

    /// <summary>Position from which a hidden person shoots: over a low obstacle, or one step beside a high one.</summary>
    internal Vector3 Outside => IsHigh ? Place + Vector3.Cross(Vector3.UnitY, Towards) * (IsLeft ? -0.64f : 0.64f) : Place;

    internal Vector3 Towards => Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, Turn, 0)));
}
