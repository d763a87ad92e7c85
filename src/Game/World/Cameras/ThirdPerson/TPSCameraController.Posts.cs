namespace Veyra.World.Cameras;

/// Trunks, poles and other slim things don't stop the camera. It leans past those that would fill its picture.
public sealed partial class TPSCameraController
{
    /// Metres that it keeps from the middle of its view free, and by which it leans at most.
    const float Clear = 0.4f, FurthestLean = 0.7f;

    /// Of the way to him. What is further on hides little, and is hard to get round.
    const float FurthestPost = 0.7f;

    const float LeanSpeed = 7;

    /// Metres to the right.
    float lean;

    /// Sought from where it would stand without leaning, so that it doesn't sway.
    Vector3 LeanPastPosts(Vector3 place, Vector3 right)
    {
        lean += (LeanFor(place, right) - lean) * Smooth.Share(LeanSpeed, Time.Delta);
        var way = right * lean;
        return Math.Abs(lean) < 0.001f ? place : place + way * FreeShare(place, way);
    }

    /// Sought from him to the camera, which may stand in the midst of a trunk: no search that begins there would find it.
    float LeanFor(Vector3 place, Vector3 right)
    {
        var way = followed - place;
        if (!CameraPhysics.SphereCastWithExclusionCollider(place + way * FurthestPost, Clear, -way, way.Length() * FurthestPost, out var hit, posts))
            return 0;
        var post = hit.Collider.Bounds.Center - place;
        var size = hit.Collider.Bounds.Size;
        var along = Vector3.Dot(post with { Y = 0 }, way) / (way with { Y = 0 }).LengthSquared();
        if (along > FurthestPost || along * way.Length() < -Clear)
            return 0;
        var aside = Vector3.Dot(post - way * along, right);
        var missing = Math.Min(size.X, size.Z) / 2 + Clear - Math.Abs(aside);
        return Math.Clamp(missing / (1 - along), 0, FurthestLean) * (aside > 0 ? -1 : 1);
    }
}
