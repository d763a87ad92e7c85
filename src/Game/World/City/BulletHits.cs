using Engine.Drawing;
using Engine.Physics;

namespace Veyra.World.City;

/// <summary>
/// Shows and plays the hits of bullets, both from players and from the city's simulation. The trace of a bullet can name effects and sounds
/// that replace the usual ones.
/// </summary>
static class BulletHits
{
    /// <summary>Half length in metres of the ray that looks for the surface around the reported point of impact.</summary>
    const float Search = 0.5f;

    const float CarLength = 4;

    const float HoleSize = 0.13f;

    /// <summary>Maximum number of hit effects of one kind at the same time.</summary>
    const int Most = 10;

    /// <summary>Difference between a <see cref="TargetType"/> and the material with the same name.</summary>
    const int Materials = TargetType.Default - (TargetType)AudioMaterialType.Default;

    const string Metal = "Effects/HitMetal.prefab", Wood = "Effects/HitWood.prefab";
    const string Stone = "Effects/HitStone.prefab", Body = "Effects/HitBody.prefab";
    const string Death = "Effect/Perfab/Normalgun/fx_GunHumanHitDead.prefab";

    /// <summary>Size in metres of the dust mark on a body.</summary>
    const float DustSize = 0.22f;

    /// <summary>Seconds for which the dust mark stays.</summary>
    const float DustTime = 3;

    static readonly Color32 bareMetal = Color32.Rgb(0x9BA1A8), chippedStone = Color32.Rgb(0xC9B08C),
        splintered = Color32.Rgb(0xCB9660), dust = Color32.Rgb(0xEDE2CE);

    static readonly List<CarGlass> panes = [];
    internal static readonly int cars = Layers.Mask("Car", "NpcCar", "RemoteCar");
    internal static readonly int solid = cars | Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "Sundries");

    /// <summary>Preloads the hit effects, so that the first hit is shown without delay.</summary>
    internal static void Prepare()
    {
        foreach (var effect in new[] { Metal, Wood, Stone, Body, Death })
            ObjectPoolUtility.Instance.PrewarmGameObject(effect, 2, isIgnoreClear: true).Forget();
    }

    internal static void OnLand(Vector3 muzzle, Vector3 place) => TryShow(muzzle, place);

    /// <summary>Shows a hit on the nearest surface. Returns false if there is no solid surface at this point.</summary>
    internal static bool TryShow(Vector3 muzzle, Vector3 place, ThrowableTraceConfig? trace = null)
    {
        var way = Vector3.Normalize(place - muzzle);
        if (!PhysicsWorld.Ray(place - way * Search, way, out var hit, 2 * Search, solid, TriggerRule.Ignore))
            return false;
        Show(hit, trace);
        return true;
    }

    /// <summary>
    /// Shows a hit on the local player. In a car, the bullet hits the bodywork or breaks a window. The sound plays when the server confirms
    /// the hit.
    /// </summary>
    internal static void OnPlayer(Vector3 muzzle, Vector3 place)
    {
        var way = Vector3.Normalize(place - muzzle);
        if (PlayerManager.Controller.Alive()?.InteractCompNew.DrivingComp is { IsDriving: true, DrivingVehicle: { } car })
        {
            if (FindPane(car, muzzle, place) is { isBroken: var isOpen } pane)
            {
                pane.OnBreak();
                if (isOpen)
                    Play(Body, place, -way);
            }
            else if (PhysicsWorld.Ray(place - way * CarLength, way, out var body, CarLength + Search, cars, TriggerRule.Ignore))
                Show(body);
            return;
        }
        Play(Body, place, -way);
    }

    /// <summary>
    /// Shows a hit on a vehicle: a window breaks, otherwise the bodywork is marked. <paramref name="behind"/> is a point behind the impact,
    /// which gives the direction. Returns true if the bullet flies in through a window that is already broken.
    /// </summary>
    internal static bool OnVehicle(Vehicle car, Vector3 muzzle, Vector3 behind, in Hit body, ThrowableTraceConfig trace)
    {
        var pane = FindPane(car, muzzle, behind);
        if (pane is { isBroken: true })
            return true;
        if (pane != null)
            pane.OnBreak();
        else
            Show(body, trace);
        return false;
    }

    /// <summary>
    /// Breaks the window between the shooter and a hit passenger, so that this client shows the same damage as the shooter's.
    /// </summary>
    internal static void BreakPane(Controller rider, Vector3 muzzle)
    {
        if (rider.Object.GetInParents<Vehicle>() is { } car && rider.Transform.FindDeep("Head") is { } head)
            FindPane(car, muzzle, head.Position)?.OnBreak();
    }

    /// <summary>Shows a puff of dust, and a dust mark for a few seconds on the bone that was hit, if it is known.</summary>
    internal static void ShowBody(Vector3 place, Vector3 way, ThrowableTraceConfig trace, Transform? bone = null)
    {
        if (!ShowOwn(trace, TargetType.Flesh, place, -way))
            Play(Body, place, -way);
        HearBody(place, trace);
        if (bone == null)
            return;
        var up = Vector3.Normalize(Vector3.Cross(way, MathF.Abs(way.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX));
        Marks.Leave(MarkKind.Scorch, place, -way, up, DustSize, dust, Vector4.One, bone, DustTime);
    }

    /// <summary>Shows that somebody was shot dead. The effect flies towards the shooter.</summary>
    internal static void ShowDeath(Vector3 muzzle, Vector3 place)
    {
        var back = muzzle - place;
        var up = Vector3.Cross(Vector3.Cross(back, Vector3.UnitY), back);
        if (up.LengthSquared() > 1e-6f)
            EffectManager.PlayWithAutoFree(Death, position: place, rotation: Angles.Looking(up, back), limitNum: -1).Forget();
    }

    internal static void HearBody(Vector3 place, ThrowableTraceConfig trace)
    {
        if (!HearOwn(trace, TargetType.Flesh, place))
            AudioManager.Play3DAudioAtPos("Weapon_HitBody", place);
    }

    /// <summary>Returns the first window that the line crosses, broken or not; null if none.</summary>
    static CarGlass? FindPane(Vehicle car, Vector3 from, Vector3 to)
    {
        panes.Clear();
        car.Object.GetAllInChildren(panes);
        CarGlass? found = null;
        var nearest = 1f;
        foreach (var pane in panes)
            if (pane.Get<MeshRenderer>()?.Mesh is { } mesh
                && mesh.Data.Bounds.MeetsAt(pane.Transform.ToLocal(from), pane.Transform.ToLocal(to)) is { } share && share < nearest)
                (found, nearest) = (pane, share);
        return found;
    }

    /// <summary>Shows a hit on a traffic car that has no collider in the physics world.</summary>
    internal static void ShowMetal(Vector3 place, Vector3 normal, ThrowableTraceConfig trace)
    {
        if (!ShowOwn(trace, TargetType.Vehicle, place, normal))
            Play(Metal, place, normal);
        if (!HearOwn(trace, TargetType.Vehicle, place))
            AudioManager.Play3DAudioAtPos("Weapon_HitMetal", place);
    }

    internal static void Show(in Hit hit, ThrowableTraceConfig? trace = null)
    {
        var isCar = (cars & 1 << hit.Collider.Object.Layer) != 0;
        var material = isCar ? AudioMaterialType.Metal : ConstDataManager.GetAudioMaterialType(hit.Collider.Object, hit.Point);
        var (effect, rim) = material switch
            {
                AudioMaterialType.Metal => (Metal, bareMetal),
                AudioMaterialType.Wood => (Wood, splintered),
                // Soft ground closes again, so it gets no bullet hole.
                AudioMaterialType.Grass or AudioMaterialType.Sand or AudioMaterialType.Dirt => (Stone, default),
                _ => (Stone, chippedStone),
            };
        var (general, exact) = isCar ? (TargetType.Vehicle, TargetType.Vehicle) : (TargetType.Ground, (TargetType)material + Materials);
        if (!HearOwn(trace, general, hit.Point, material) && !HearOwn(trace, exact, hit.Point, material))
            AudioManager.PlayHitSound("Weapon_HitGround", material, hit.Point);
        if (!ShowOwn(trace, hit.Collider.Object.GetInParents<NetObject>() == null ? exact : general, hit.Point, hit.Normal))
            Play(effect, hit.Point, hit.Normal);
        if (rim != default)
            SurfaceMarks.Leave(MarkKind.BulletHole, hit, HoleSize, rim);
    }

    /// <summary>Shows the effects that the trace names for a kind of target. Returns false if there are none.</summary>
    static bool ShowOwn(ThrowableTraceConfig? trace, TargetType target, Vector3 place, Vector3 way)
    {
        var isNamed = false;
        if (trace != null)
            foreach (var hit in trace.hitConfigs)
                if (hit.targetType == target && hit.hitEffect != "")
                {
                    Play(hit.hitEffect, place, way);
                    isNamed = true;
                }
        return isNamed;
    }

    /// <summary>Plays the sounds that the trace names for a kind of target. Returns false if there are none.</summary>
    static bool HearOwn(ThrowableTraceConfig? trace, TargetType target, Vector3 place,
        AudioMaterialType material = AudioMaterialType.Default)
    {
        var isNamed = false;
        if (trace != null)
            foreach (var hit in trace.hitConfigs)
                if (hit.targetType == target && hit.hitAudio != "")
                {
                    AudioManager.PlayHitSound(hit.hitAudio, material, place);
                    isNamed = true;
                }
        return isNamed;
    }

    static void Play(string effect, Vector3 place, Vector3 way) => EffectManager.PlayWithAutoFree(effect,
        position: place, rotation: Angles.Looking(way, Vector3.UnitY), limitNum: Most).Forget();
}
