using Engine.Drawing;
using Engine.Physics;

namespace Veyra.World.City;

/// What one sees and hears where bullets arrive, the player's as well as those of the city. Bodies give dust.
static class BulletHits
{
    /// Metres before and behind that place in which the surface lies.
    const float Search = 0.5f;

    const float CarLength = 4;

    const float HoleSize = 0.13f;

    /// Of one kind at a time.
    const int Most = 10;

    const string Metal = "Effects/HitMetal.prefab", Wood = "Effects/HitWood.prefab", Stone = "Effects/HitStone.prefab", Body = "Effects/HitBody.prefab";

    /// <summary>Metres and seconds of the dust on a body.</summary>
    const float DustSize = 0.22f, DustTime = 3;

    static readonly Color32 bareMetal = Color32.Rgb(0x9BA1A8), chippedStone = Color32.Rgb(0xC9B08C),
        splintered = Color32.Rgb(0xCB9660), dust = Color32.Rgb(0xEDE2CE);

    static readonly List<CarGlass> panes = [];
    internal static readonly int cars = Layers.Mask("Car", "NpcCar", "RemoteCar");
    internal static readonly int solid = cars | Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "Sundries");

    /// So that the first shot is seen at once, too.
    internal static void Prepare()
    {
        foreach (var effect in new[] { Metal, Wood, Stone, Body })
            ObjectPoolUtility.Instance.PrewarmGameObject(effect, 2, isIgnoreClear: true).Forget();
    }

    internal static void OnLand(Vector3 muzzle, Vector3 place) => TryShow(muzzle, place);

    /// False where nothing solid is.
    internal static bool TryShow(Vector3 muzzle, Vector3 place)
    {
        var way = Vector3.Normalize(place - muzzle);
        if (!PhysicsWorld.Ray(place - way * Search, way, out var hit, 2 * Search, solid, TriggerRule.Ignore))
            return false;
        Show(hit);
        return true;
    }

    /// Who sits in a car is hit through its body, or through a window, which breaks. The sound of a hit comes with the server's word.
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

    /// On a window, which breaks, or on the body. A point behind the place says which way it went. True when the window was broken
    /// already, and it flies in.
    internal static bool OnVehicle(Vehicle car, Vector3 muzzle, Vector3 behind, in Hit body)
    {
        var pane = FindPane(car, muzzle, behind);
        if (pane is { isBroken: true })
            return true;
        if (pane != null)
            pane.OnBreak();
        else
            Show(body);
        return false;
    }

    /// Somebody was hit where he sits: the window through which it came is broken here, too.
    internal static void BreakPane(Controller rider, Vector3 muzzle)
    {
        if (rider.Object.GetInParents<Vehicle>() is { } car && rider.Transform.FindDeep("Head") is { } head)
            FindPane(car, muzzle, head.Position)?.OnBreak();
    }

    /// <summary>Dust flies off, and some stays for a moment on the part of the body that was hit, if the bone of that part is known.</summary>
    internal static void ShowBody(Vector3 place, Vector3 way, Transform? bone = null)
    {
        Play(Body, place, -way);
        HearBody(place);
        if (bone == null)
            return;
        var up = Vector3.Normalize(MathF.Abs(way.Y) < 0.9f ? Vector3.Cross(Vector3.Cross(way, Vector3.UnitY), way) : Vector3.Cross(way, Vector3.UnitX));
        Marks.Leave(MarkKind.Scorch, place, -way, up, DustSize, dust, Vector4.One, bone, DustTime);
    }

    internal static void HearBody(Vector3 place) => AudioManager.Play3DAudioAtPos("Weapon_HitBody", place);

    /// The one that is met first, broken or not.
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

    /// A bullet that ends at a car of the traffic which has no body here.
    internal static void ShowMetal(Vector3 place, Vector3 normal)
    {
        Play(Metal, place, normal);
        AudioManager.Play3DAudioAtPos("Weapon_HitMetal", place);
    }

    internal static void Show(in Hit hit)
    {
        var isCar = (cars & 1 << hit.Collider.Object.Layer) != 0;
        var material = isCar ? AudioMaterialType.Metal : ConstDataManager.GetAudioMaterialType(hit.Collider.Object, hit.Point);
        var (effect, rim) = material switch
            {
                AudioMaterialType.Metal => (Metal, bareMetal),
                AudioMaterialType.Wood => (Wood, splintered),
                // What is soft closes again.
                AudioMaterialType.Grass or AudioMaterialType.Sand or AudioMaterialType.Dirt => (Stone, default),
                _ => (Stone, chippedStone),
            };
        AudioManager.PlayHitSound("Weapon_HitGround", material, hit.Point);
        Play(effect, hit.Point, hit.Normal);
        if (rim != default)
            SurfaceMarks.Leave(MarkKind.BulletHole, hit, HoleSize, rim);
    }

    static void Play(string effect, Vector3 place, Vector3 way) => EffectManager.PlayWithAutoFree(effect,
        position: place, rotation: Angles.Looking(way, Vector3.UnitY), limitNum: Most).Forget();
}
