using Engine.Drawing;
using Engine.Physics;

namespace Veyra.World.City;

/// What one sees where the bullets of the city arrive.
static class BulletHits
{
    /// Metres before and behind that place in which the surface lies.
    const float Search = 0.5f;

    const float CarLength = 4;

    /// Metres that blood flies behind somebody, and how steeply it falls meanwhile.
    const float Flight = 3.5f, Fall = 0.6f;

    const float HoleSize = 0.13f, StainSize = 0.45f;

    /// Of one kind at a time.
    const int Most = 10;

    static readonly Color32 blood = Color32.Rgb(0x9C1F1F), bareMetal = Color32.Rgb(0x9BA1A8), chippedStone = Color32.Rgb(0xC9B08C),
        splintered = Color32.Rgb(0xCB9660);

    static readonly List<CarGlass> panes = [];
    static readonly int cars = Layers.Mask("Car", "NpcCar", "RemoteCar");
    static readonly int solid = cars | Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "Sundries");

    internal static void OnLand(Vector3 muzzle, Vector3 place)
    {
        var way = Vector3.Normalize(place - muzzle);
        if (PhysicsWorld.Ray(place - way * Search, way, out var hit, 2 * Search, solid, TriggerRule.Ignore))
            Show(hit);
    }

    /// Who sits in a car is hit through its body, or through a window, which breaks.
    internal static void OnPlayer(Vector3 muzzle, Vector3 place)
    {
        var way = Vector3.Normalize(place - muzzle);
        if (PlayerManager.Controller.Alive()?.InteractCompNew.DrivingComp is { IsDriving: true, DrivingVehicle: { } car })
        {
            if (FindPane(car, muzzle, place) is { isBroken: var isOpen } pane)
            {
                pane.OnBreak();
                if (isOpen)
                    Play("HitBody", place, way);
            }
            else if (PhysicsWorld.Ray(place - way * CarLength, way, out var body, CarLength + Search, cars, TriggerRule.Ignore))
                Show(body);
            return;
        }
        Play("HitBody", place, way);
        var down = Vector3.Normalize(way - Vector3.UnitY * Fall);
        if (PhysicsWorld.Ray(place, down, out var behind, Flight, solid, TriggerRule.Ignore))
            SurfaceMarks.Leave(MarkKind.Blood, behind, StainSize, blood);
    }

    /// The one that is met first, broken or not.
    static CarGlass? FindPane(Vehicle car, Vector3 from, Vector3 to)
    {
        panes.Clear();
        car.Object.GetAllInChildren(panes);
        CarGlass? found = null;
        var nearest = 1f;
        foreach (var pane in panes)
            if (pane.Get<MeshRenderer>()?.Mesh is { } mesh
                && MeetsAt(mesh.Data.Bounds, pane.Transform.ToLocal(from), pane.Transform.ToLocal(to)) is { } share && share < nearest)
                (found, nearest) = (pane, share);
        return found;
    }

    /// Which share of the way lies before the box; null when it passes.
    static float? MeetsAt(in Bounds box, Vector3 from, Vector3 to)
    {
        var way = to - from;
        var (a, b) = ((box.Min - from) / way, (box.Max - from) / way);
        var (first, last) = (Vector3.Min(a, b), Vector3.Max(a, b));
        var (enters, leaves) = (MathF.Max(first.X, MathF.Max(first.Y, first.Z)), MathF.Min(last.X, MathF.Min(last.Y, last.Z)));
        return enters <= leaves && enters is >= 0 and <= 1 ? enters : null;
    }

    static void Show(in Hit hit)
    {
        var (effect, rim) = (cars & 1 << hit.Collider.Object.Layer) != 0 ? ("HitMetal", bareMetal)
            : ConstDataManager.GetAudioMaterialType(hit.Collider.Object, hit.Point) switch
            {
                AudioMaterialType.Metal => ("HitMetal", bareMetal),
                AudioMaterialType.Wood => ("HitWood", splintered),
                // What is soft closes again.
                AudioMaterialType.Grass or AudioMaterialType.Sand or AudioMaterialType.Dirt => ("HitStone", default),
                _ => ("HitStone", chippedStone),
            };
        Play(effect, hit.Point, hit.Normal);
        if (rim != default)
            SurfaceMarks.Leave(MarkKind.BulletHole, hit, HoleSize, rim);
    }

    static void Play(string effect, Vector3 place, Vector3 way) => EffectManager.PlayWithAutoFree($"Effects/{effect}.prefab",
        position: place, rotation: Angles.Looking(way, Vector3.UnitY), limitNum: Most).AsTask().Forget();
}
