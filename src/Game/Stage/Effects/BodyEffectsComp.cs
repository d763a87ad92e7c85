using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Effects;

/// <summary>Shows the splash when a body falls into water, the rings while it wades, and the dust when it lands.</summary>
public sealed class BodyEffectsComp : Comp, IUpdate
{
    const string Splash = "Effects/Splash.prefab", Dust = "Effects/Dust.prefab";

    /// <summary>Minimum speed of a fall in metres per second that causes a splash.</summary>
    const float SplashFrom = 2;

    /// <summary>Minimum speed of a fall in metres per second that raises dust.</summary>
    const float DustFrom = 3.5f;

    internal const float Fastest = 80;

    /// <summary>Depth in metres beyond which a body no longer causes rings on the surface.</summary>
    const float DeepestRings = 2.2f;

    /// <summary>Minimum speed in metres per second that causes rings.</summary>
    const float SlowestRings = 0.15f;

    /// <summary>Reduction of the stored speed of a fall, in metres per second for each second.</summary>
    const float Forgetting = 40;

    /// <summary>Distance in metres above and below the feet within which the ground must be.</summary>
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

    /// <summary>Causes rings on the water, twice per second.</summary>
    void Wade(float speed)
    {
        var stroke = MathF.Sin((float)(Time.Now % 1) * 2 * MathF.Tau);
        if (speed <= SlowestRings)
            return;
        if (owner == LocalPlayer.Body)
            RingObstacles.Search(place with { Y = water!.WaterSurfaceHeight });
        ShallowWater.Stir(place with { Y = water!.WaterSurfaceHeight }, 0.3f, stroke * 0.005f * MathF.Min(speed, 1.5f));
    }

    /// <summary>Shows an effect. Its size depends on the speed of the fall.</summary>
    void Show(string effect, Vector3 where, float usualSpeed) => EffectManager.PlayWithAutoFree(effect, null, where,
        new Vector3(Math.Clamp(fall / usualSpeed, 0.6f, 1.5f))).Forget();
}
