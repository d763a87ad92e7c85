using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>Lets a hull float. Each corner is lifted according to its depth, and the water slows the hull down, mostly sideways.</summary>
public sealed class FloatingObject : Component
{
    /// <summary>Distance in metres from the centre to the corners, sideways.</summary>
    public float HalfWidth = 0.85f;

    /// <summary>Distance in metres from the centre to the corners, lengthwise.</summary>
    public float HalfLength = 2.2f;

    /// <summary>Depth of the hull in metres at rest.</summary>
    public float Draft = 0.3f;

    /// <summary>Share of the forward speed that is lost per second.</summary>
    public float AlongDrag = 0.12f;

    /// <summary>Share of the sideways speed that is lost per second.</summary>
    public float AcrossDrag = 2.2f;

    /// <summary>Damping of the vertical movement, per second.</summary>
    public float LiftDrag = 3.5f;

    /// <summary>Share of the rotation that is lost per second.</summary>
    public float TurnDrag = 2.4f;

    /// <summary>Maximum lift, as a multiple of the weight.</summary>
    const float Strongest = 3;

    /// <summary>Height of the waves in metres.</summary>
    const float Swell = 0.05f;

    /// <summary>Seconds between two waves.</summary>
    const float SwellTime = 3.1f;

    public bool IsInWater { get; private set; }

    /// <summary>Applies the forces of the water for a physics step of this many seconds.</summary>
    public void Float(RigidBody body, float length)
    {
        var wet = 0f;
        for (var i = 0; i < 4; i++)
        {
            var corner = body.Position + Vector3.Transform(new Vector3(i % 2 == 0 ? -HalfWidth : HalfWidth, -Draft,
                i < 2 ? HalfLength : -HalfLength), body.Rotation);
            var phase = (float)(Time.Now % (SwellTime * 100)) / SwellTime * MathF.Tau + corner.X * 0.5f + corner.Z * 0.3f;
            var swell = Swell * MathF.Sin(phase);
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
