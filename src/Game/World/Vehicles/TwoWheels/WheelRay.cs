using Engine.Physics;

namespace Veyra.World.Vehicles;

/// A wheel of a two-wheeler: a ray that says how far the ground presses it in.
sealed class WheelRay(Vector3 place, float radius)
{
    /// As the body sees it, when nothing presses it in.
    public Vector3 Place => place;

    public bool IsGrounded { get; private set; }

    /// 0 to 1.
    public float Compression { get; private set; }

    public Vector3 Point { get; private set; }
    public Vector3 Normal { get; private set; } = Vector3.UnitY;

    /// Where it belongs among the grounds that tyres know.
    public int Ground { get; private set; }

    public int LastSkidmark { get; private set; } = -1;

    /// Metres from its uppermost point, pressed in wholly, down to the ground that it still reaches.
    float Length => 2 * radius;

    public void Feel(RigidBody body)
    {
        var origin = body.Position + Vector3.Transform(place, body.Rotation) + Vector3.UnitY * radius;
        IsGrounded = PhysicsWorld.Ray(origin, -Vector3.UnitY, out var hit, Length, VehicleManager.GroundLayers, TriggerRule.Ignore, body);
        Compression = IsGrounded ? 1 - hit.Distance / Length : 0;
        if (!IsGrounded)
        {
            Normal = Vector3.UnitY;
            return;
        }
        (Point, Normal) = (hit.Point, hit.Normal);
        Ground = VehicleManager.VehicleGroundMaterials.IndexOf(ConstDataManager.GetAudioMaterialType(hit.Collider.Object, hit.Point));
    }

    /// A mark on the ground as long as it slides. True while it leaves one.
    public bool Slide(float slip, float width, Vector3 ahead)
    {
        LastSkidmark = IsGrounded && slip > VehicleManager.VehicleGroundMaterials.frictions[Ground].slip
            ? CarSkidMarksManager.AddSkidMark(Point + ahead, Normal, slip, width, LastSkidmark, Ground) : -1;
        return LastSkidmark >= 0;
    }
}
