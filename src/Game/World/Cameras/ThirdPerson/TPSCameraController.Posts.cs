namespace Veyra.World.Cameras;

/// <summary>Moves the camera sideways past trunks, poles and other thin objects, which don't stop it.</summary>
public sealed partial class TPSCameraController
{
    /// <summary>Radius in metres around the centre of the view that is kept free.</summary>
    const float Clear = 0.4f;

    /// <summary>Maximum sideways movement in metres.</summary>
    const float FurthestLean = 0.7f;

    /// <summary>
    /// Share of the way from the camera to the player on which thin objects are avoided. Those nearer to the player hide little.
    /// </summary>
    const float FurthestPost = 0.7f;

    const float LeanSpeed = 7;

    /// <summary>Current sideways movement in metres, positive to the right.</summary>
    float lean;

    /// <summary>
    /// Returns the camera's position beside thin objects. The search starts at the position without the sideways movement, so that the
    /// camera doesn't sway.
    /// </summary>
    Vector3 LeanPastPosts(Vector3 place, Vector3 right)
    {
        lean += (LeanFor(place, right) - lean) * Smooth.Share(LeanSpeed, Time.Delta);
        var way = right * lean;
        return Math.Abs(lean) < 0.001f ? place : place + way * FreeShare(place, way);
    }

    /// <summary>
    /// Returns the necessary sideways movement. The search goes from the player to the camera, because the camera may be inside a trunk.
    /// </summary>
    float LeanFor(Vector3 place, Vector3 right)
    {
        var way = followed - place;
        var from = place + way * FurthestPost;
        if (!CameraPhysics.SphereCastWithExclusionCollider(from, Clear, -way, way.Length() * FurthestPost, out var hit, posts))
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
