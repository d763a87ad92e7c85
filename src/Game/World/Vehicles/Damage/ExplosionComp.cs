using Engine.Physics;

namespace Veyra.World.Vehicles;

/// Blows the vehicle up: fire, noise, and a push for all that stands around.
public sealed class ExplosionComp : VehicleComp
{
    const string BoomVFX = "Effect/Perfab/Boom/Boom.prefab";

    /// In the middle: newtons for one physics step on people and vehicles, and metres a second of all else.
    const float ForceOnControllers = 10_000, Speed = 15;

    /// Metres below an explosion in which it blackens the ground, and how widely.
    const float ScorchReach = 3, ScorchSize = 5.5f;

    static readonly Engine.Drawing.Color32 soot = Engine.Drawing.Color32.Rgb(0x1C1814);
    static readonly int grounds = Layers.Mask("Grounds");
    static readonly Collider[] around = new Collider[64];
    static readonly int bones = 1 << Layers.Find("PlayerBones");

    public static void CreateExplosion(Vector3 pos, float radius)
    {
        CreateExplosionEffect(pos);
        AddForceToCloseObjects(pos, radius);
        AudioManager.Play3DAudioAtPos("vehicle_damage_explosion", pos);
    }

    public static void CreateExplosionEffect(Vector3 pos)
    {
        EffectManager.PlayWithAutoFree(BoomVFX, position: pos, limitNum: -1).Forget();
        if (PhysicsWorld.Ray(pos + Vector3.UnitY, -Vector3.UnitY, out var ground, ScorchReach, grounds, TriggerRule.Ignore))
            SurfaceMarks.Leave(Engine.Drawing.MarkKind.Scorch, ground, ScorchSize, soot);
    }

    static void AddForceToCloseObjects(Vector3 pos, float radius)
    {
        var count = PhysicsWorld.Overlap(new Capsule(radius, 0), pos, around);
        foreach (var collider in around.AsSpan(0, count))
        {
            if (collider.Get<RigidBody>() is not { IsKinematic: false } body)
                continue;
            var isController = body.Get<Controller>() != null;
            if (!isController && (1 << body.Object.Layer & bones) != 0)
                continue;
            var way = body.Position - pos;
            var distance = way.Length();
            var share = Math.Clamp(1 - distance / radius, 0, 1);
            var push = distance > 0.01f ? way / distance : Vector3.UnitY;
            // However many colliders it has, what is light flies off at that speed.
            if (isController)
                body.AddImpulse(push * (ForceOnControllers * share * Time.StepLength));
            else if (Vector3.Dot(body.Velocity, push) < Speed * share)
                body.Velocity += push * (Speed * share - Vector3.Dot(body.Velocity, push));
        }
        Array.Clear(around, 0, count);
    }
}
