using Veyra.Protocol;
using Scene = Veyra.Server.World.Scene;

namespace Veyra.Server;

/// A place behind something solid, which lies towards this direction. Who faces it leans out to his left, or to his right.
sealed record Cover(float X, float Y, float Z, float Turn, bool IsHigh, bool IsLeft)
{
    internal Vector3 Place => new(X, Y, Z);

    /// Behind what is high one has his back to it, so left is right.
    internal EnterShelterParam ToProto() => new()
    {
        ShelterPos = Scene.Of(Place), ShelterDir = Scene.Of(IsHigh ? -Towards : Towards), ShelterType = IsHigh ? ShelterType.High : ShelterType.Low,
        FaceLeft = IsLeft != IsHigh,
    };

    /// Whence one shoots: over what is low, and one step beside what is high.
    internal Vector3 Outside => IsHigh ? Place + Vector3.Cross(Vector3.UnitY, Towards) * (IsLeft ? -0.64f : 0.64f) : Place;

    internal Vector3 Towards => Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, Turn, 0)));
}
