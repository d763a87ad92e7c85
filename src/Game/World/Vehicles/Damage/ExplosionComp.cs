using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>
/// Creates explosions: fire, sound, and a push for vehicles and things nearby. It doesn't push people: the server orders how an explosion
/// throws players back, and <see cref="MoveToComp"/> lets them fly.
/// </summary>
public sealed class ExplosionComp : VehicleComp
{
    const string BoomVFX = "Effect/Perfab/Boom/Boom.prefab";

    /// <summary>Force in newtons on vehicles at the centre, for one physics step.</summary>
    const float ForceOnVehicles = 10_000;

    /// <summary>Speed in metres per second that other bodies get at the centre.</summary>
    const float Speed = 15;

    /// <summary>Maximum distance in metres between an explosion and the ground that it blackens.</summary>
    const float ScorchReach = 3;

    /// <summary>Size of the scorch mark in metres.</summary>
    const float ScorchSize = 5.5f;

    static readonly Engine.Drawing.Color32 soot = Engine.Drawing.Color32.Rgb(0x1C1814);
    static readonly int grounds = Layers.Mask("Grounds");
    static readonly Collider[] around = new Collider[64];
    static readonly int people = Layers.Mask("Player", "PlayerBones");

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
            if (collider.Get<RigidBody>() is not { IsKinematic: false } body || (1 << body.Object.Layer & people) != 0)
                continue;
            var way = body.Position - pos;
            var distance = way.Length();
            var share = Math.Clamp(1 - distance / radius, 0, 1);
            var push = distance > 0.01f ? way / distance : Vector3.UnitY;
            // Sets the speed instead of adding a force, so that bodies with several colliders aren't pushed more than once.
            if (body.Get<Vehicle>() != null)
                body.AddImpulse(push * (ForceOnVehicles * share * Time.StepLength));
            else if (Vector3.Dot(body.Velocity, push) < Speed * share)
                body.Velocity += push * (Speed * share - Vector3.Dot(body.Velocity, push));
        }
        Array.Clear(around, 0, count);
    }
}
