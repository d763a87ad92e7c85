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

    static readonly int cars = Layers.Mask("Car", "NpcCar", "RemoteCar");
    static readonly int solid = cars | Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "Sundries");

    internal static void OnLand(Vector3 muzzle, Vector3 place)
    {
        var way = Vector3.Normalize(place - muzzle);
        if (PhysicsWorld.Ray(place - way * Search, way, out var hit, 2 * Search, solid, TriggerRule.Ignore))
            Show(hit);
    }

    /// Who sits in a car is hit through its body.
    internal static void OnPlayer(Vector3 muzzle, Vector3 place)
    {
        var way = Vector3.Normalize(place - muzzle);
        if (PlayerManager.Controller.Alive()?.InteractCompNew.DrivingComp.IsDriving == true)
        {
            if (PhysicsWorld.Ray(place - way * CarLength, way, out var car, CarLength + Search, cars, TriggerRule.Ignore))
                Show(car);
            return;
        }
        Play("Effects/HitBody.prefab", place, way);
        var down = Vector3.Normalize(way - Vector3.UnitY * Fall);
        if (PhysicsWorld.Ray(place, down, out var behind, Flight, solid, TriggerRule.Ignore))
            SurfaceMarks.Leave(MarkKind.Blood, behind, StainSize, blood);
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
        Play($"Effects/{effect}.prefab", hit.Point, hit.Normal);
        if (rim != default)
            SurfaceMarks.Leave(MarkKind.BulletHole, hit, HoleSize, rim);
    }

    static void Play(string effect, Vector3 place, Vector3 way) => EffectManager.PlayWithAutoFree(effect, position: place,
        rotation: Angles.Looking(way, Vector3.UnitY), limitNum: Most).AsTask().Forget();
}
