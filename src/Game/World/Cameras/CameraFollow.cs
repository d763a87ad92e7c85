using System.Numerics;
using Engine.Drawing;

namespace Veyra.World.Cameras;

/// <summary>
/// Lets a camera follow this object, as in the template <c>Movement.prefab</c>. The game's own cameras follow with <see
/// cref="CameraFollowComp"/>.
/// </summary>
public sealed class CameraFollow : Behaviour
{
    Vector3 translateVel;

    /// <summary>The object with the camera. Null for the main camera.</summary>
    public SceneObject? cameraGO;

    public bool translate = true, rotate = true;

    /// <summary>Position and angles in degrees of the camera, relative to this object.</summary>
    public Vector3 positionOffSet, rotationOffSet;

    /// <summary>Seconds in which the camera follows a movement, and a turn. With 0 it follows at once.</summary>
    public float translateTime, rotateTime;

    protected override void LateUpdate()
    {
        if ((cameraGO.Alive()?.Transform ?? Camera.Main?.Transform) is not { } camera)
            return;
        var place = Transform.Position + Vector3.Transform(positionOffSet, Transform.Rotation);
        if (translate)
            camera.Position = translateTime > 0 ? Smooth.Damp(camera.Position, place, ref translateVel, translateTime, Time.Delta) : place;
        if (rotate)
            camera.Rotation = Quaternion.Slerp(camera.Rotation, Transform.Rotation * Angles.ToRotation(rotationOffSet),
                rotateTime > 0 ? Smooth.Share(1 / rotateTime, Time.Delta) : 1);
    }
}
