using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>A wheel of a two-wheeler, simulated by a ray that measures its compression.</summary>
sealed class WheelRay(Vector3 place, float radius)
{
    /// <summary>Position in the body's local space, without compression.</summary>
    public Vector3 Place => place;

    public bool IsGrounded { get; private set; }

    /// <summary>Compression from 0 to 1.</summary>
    public float Compression { get; private set; }

    public Vector3 Point { get; private set; }
    public Vector3 Normal { get; private set; } = Vector3.UnitY;

    /// <summary>Index of the ground in <see cref="VehicleGroundMaterials"/>.</summary>
    public int Ground { get; private set; }

    public int LastSkidmark { get; private set; } = -1;

    /// <summary>Length of the ray in metres, from the position of full compression down to the lowest reachable ground.</summary>
    float Length => 2 * radius;

    public void Feel(RigidBody body)
    {
        var origin = body.Position + Vector3.Transform(place, body.Rotation) + Vector3.UnitY * radius;
        IsGrounded = PhysicsWorld.Ray(origin, -Vector3.UnitY, out var hit, Length, VehicleManager.GroundLayers, TriggerRule.Ignore, body);
        Compression = IsGrounded ? 1 - hit.Distance / Length : 0;
        if (!IsGrounded)
        {
            Normal = Vector3.UnitY;
            LastSkidmark = -1;
            return;
        }
        (Point, Normal) = (hit.Point, hit.Normal);
        var ground = VehicleManager.VehicleGroundMaterials.IndexOf(ConstDataManager.GetAudioMaterialType(hit.Collider.Object, hit.Point));
        // Each type of ground has marks of its own.
        if (ground != Ground)
            LastSkidmark = -1;
        Ground = ground;
    }

    /// <summary>Leaves a skid mark if the slip is large enough. Returns true if it does.</summary>
    public bool Slide(float slip, float width, Vector3 ahead)
    {
        LastSkidmark = IsGrounded && slip > VehicleManager.VehicleGroundMaterials.frictions[Ground].slip
            ? CarSkidMarksManager.AddSkidMark(Point + ahead, Normal, slip, width, LastSkidmark, Ground) : -1;
        return LastSkidmark >= 0;
    }
}
