using CitySim.Traffic;
using CitySim.Traffic.Wrecks;
using Engine.Entities;

namespace Veyra.World.City;

/// <summary>Shows smoke and fire on damaged traffic cars, and the explosion when one blows up.</summary>
sealed class BurningCars
{
    /// <summary>Radius in metres in which an explosion does damage.</summary>
    const float BlastRadius = 6;

    /// <summary>Distance in metres within which an explosion shakes the player's camera.</summary>
    const float ShakesWithin = 45;

    const string WreckSmoke = "Effect/Perfab/Vehicle/CarBlackSmoke.prefab";

    /// <summary>Seconds for which a wreck smokes.</summary>
    const float Smokes = 9.9f;

    /// <summary>Effect of each damage stage, by index. Vehicles of players use the same ones.</summary>
    static readonly string[] effects =
        ["", "Effect/Perfab/Vehicle/CarSmoke.prefab", WreckSmoke, "Effect/Perfab/Vehicle/CarFireBig.prefab"];

    static readonly CameraShakerConfig blast = new()
    {
        enabled = true, shakeTime = 0.7f, enablePositionXShake = true, enablePositionYShake = true,
        positionXShakeData = new() { magnitude = 0.05f, speed = 50 }, positionYShakeData = new() { magnitude = 0.08f, speed = 62 },
    };

    readonly Dictionary<Entity, (int Stage, Effect Effect)> shown = [];
    readonly List<Entity> gone = [];

    internal void Begin() => MetrovaEvent.Subscribe(CityEvents.CarExplodes, OnExplosion);

    internal void End()
    {
        foreach (var (_, effect) in shown.Values)
            EffectManager.Free(effect);
        shown.Clear();
    }

    internal void Update()
    {
        if (DefaultWorldUtils.DefaultWorld is not { } world || world.System<CarHealthSystem>() is var health
            && health.Damaged.IsEmpty && shown.Count == 0)
            return;
        foreach (var (car, stage) in health.Damaged)
            if (stage > 0 && (!shown.TryGetValue(car, out var now) || now.Stage != stage))
                Show(car, stage).Forget();
        foreach (var (car, (_, effect)) in shown)
            if (!world.Exists(car))
                gone.Add(car);
            else if (effect.Control is { } control)
                control.Transform.Position = BonnetOf(world, car);
        foreach (var car in gone)
            if (shown.Remove(car, out var last))
                EffectManager.Free(last.Effect);
        gone.Clear();
    }

    async Task Show(Entity car, int stage)
    {
        if (shown.TryGetValue(car, out var before))
            EffectManager.Free(before.Effect);
        shown[car] = (stage, default);
        var effect = await EffectManager.GetAsync(effects[stage]);
        effect.Control?.Play();
        // The stage may have changed, or the car may be gone, while the effect loaded.
        if (shown.TryGetValue(car, out var now) && now.Stage == stage)
            shown[car] = (stage, effect);
        else
            EffectManager.Free(effect);
    }

    static Vector3 BonnetOf(EntityWorld world, Entity car)
    {
        var (place, half) = (world.Read<LocalTransform>(car), world.Read<BoundsComponent>(car).Extents);
        return place.Position + Vector3.Transform(new Vector3(0, half.Y * 1.3f, half.Z - 0.3f), place.Rotation);
    }

    static void OnExplosion(Vector3 place)
    {
        ExplosionComp.CreateExplosion(place, BlastRadius);
        EffectManager.PlayWithFreeTime(WreckSmoke, Smokes, position: place + Vector3.UnitY).Forget();
        if (PlayerManager.PlayerTransform is { } player && Vector3.Distance(player.Position, place) < ShakesWithin)
            CameraManager.ShakeCamera(blast);
    }
}
