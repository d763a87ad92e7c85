using Engine.Physics;

namespace Veyra.World.Vehicles;

/// Carries a hull on the water by how deep each of its corners lies in it, and holds it by what a keel does.
public sealed class FloatingObject : Component
{
    /// Metres from the middle to the corners, and how deep it lies at rest.
    public float HalfWidth = 0.85f, HalfLength = 2.2f, Draft = 0.3f;

    /// Share of its speed that the water takes in a second: along the hull, across it, up and down, and of its turning.
    public float AlongDrag = 0.12f, AcrossDrag = 2.2f, LiftDrag = 3.5f, TurnDrag = 2.4f;

    /// More than this many times its weight no wave carries it.
    const float Strongest = 3;

    /// Metres and seconds of the swell.
    const float Swell = 0.05f, SwellTime = 3.1f;

    public bool IsInWater { get; private set; }

    /// In a physics step of so many seconds.
    public void Float(RigidBody body, float length)
    {
        var wet = 0f;
        for (var i = 0; i < 4; i++)
        {
            var corner = body.Position + Vector3.Transform(new Vector3(i % 2 == 0 ? -HalfWidth : HalfWidth, -Draft,
                i < 2 ? HalfLength : -HalfLength), body.Rotation);
            var swell = Swell * MathF.Sin((float)(Time.Now % (SwellTime * 100)) / SwellTime * MathF.Tau + corner.X * 0.5f + corner.Z * 0.3f);
            var depth = WaterDetectionComp.DepthAt(corner) + swell;
            if (depth <= swell || depth <= 0)
                continue;
            wet += 0.25f;
            var lift = Math.Min(depth / Draft, Strongest) * -PhysicsWorld.Gravity.Y - body.VelocityAt(corner).Y * LiftDrag;
            body.AddForceAt(new Vector3(0, lift * body.Mass / 4, 0), corner);
        }
        IsInWater = wet > 0;
        if (!IsInWater)
            return;
        var across = Vector3.Transform(Vector3.UnitX, body.Rotation);
        body.Velocity -= across * (Vector3.Dot(body.Velocity, across) * Taken(AcrossDrag)) + body.Forward
            * (Vector3.Dot(body.Velocity, body.Forward) * Taken(AlongDrag));
        body.AngularVelocity *= 1 - Taken(TurnDrag);

        float Taken(float share) => 1 - MathF.Exp(-share * wet * length);
    }
}
