using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Effects;

/// What a body stirs up: the water that it falls into, and dust where it lands.
public sealed class BodyEffectsComp : Comp, IUpdate
{
    const string Splash = "Effects/Splash.prefab", Dust = "Effects/Dust.prefab";

    /// Metres a second. Who wades in or walks downstairs is slower; nobody falls faster than the last.
    const float SplashFrom = 2, DustFrom = 3.5f;
    internal const float Fastest = 80;

    /// Metres below the surface from which he stirs it no more, and metres a second below which he stands still.
    const float DeepestRings = 2.2f, SlowestRings = 0.15f;

    /// By which the last fall is forgotten, each second.
    const float Forgetting = 40;

    /// Metres above and below his feet in which the ground lies that he has reached.
    const float Reach = 0.2f;

    Controller owner = null!;
    WaterDetectionComp? water;
    Vector3 place;
    float fall;
    bool isWet;

    public void OnUpdate(float dt)
    {
        if (dt <= 0)
            return;
        var speed = (place.Y - owner.Transform.Position.Y) / dt;
        var way = owner.Transform.Position - place;
        place = owner.Transform.Position;
        if (speed > Fastest)
        {
            fall = 0;
            return;
        }
        if (water is { InWaterDepth: > 0 and < DeepestRings })
            Wade(way.Length() / dt);
        fall = MathF.Max(speed, fall - Forgetting * dt);
        var wasWet = isWet;
        isWet = water is { InWaterDepth: > 0 };
        if (isWet && !wasWet && fall > SplashFrom)
        {
            Show(Splash, place with { Y = water!.WaterSurfaceHeight }, 7);
            AudioManager.Play3DAudioAt("Player_Splash", owner.Object);
        }
        else if (!isWet && speed < 0.5f && fall > DustFrom
            && PhysicsWorld.Ray(place + Vector3.UnitY * Reach, -Vector3.UnitY, out var ground,
            Reach * 2, FootShadows.Ground, TriggerRule.Ignore))
            Show(Dust, ground.Point, 6);
        else
            return;
        fall = 0;
    }

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (Controller)owner;
        water = this.owner.GetComp<WaterDetectionComp>();
        place = this.owner.Transform.Position;
    }

    protected override void OnClear() { }

    /// Two strokes a second send rings out; who falls in sends a large one.
    void Wade(float speed)
    {
        var stroke = MathF.Sin((float)(Time.Now % 1) * 2 * MathF.Tau);
        if (speed > SlowestRings)
            ShallowWater.Stir(place with { Y = water!.WaterSurfaceHeight }, 0.3f, stroke * 0.005f * MathF.Min(speed, 1.5f));
    }

    /// In its own size at that speed.
    void Show(string effect, Vector3 where, float usualSpeed) => EffectManager.PlayWithAutoFree(effect, null, where,
        new Vector3(Math.Clamp(fall / usualSpeed, 0.6f, 1.5f))).Forget();
}
