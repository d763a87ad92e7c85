using Veyra.Config;

namespace Veyra.World.Combat;

/// Something that somebody has thrown. Bottles break where they land; all else bounces, rolls and goes off after its time.
public sealed class Thrown : Behaviour
{
    /// The share of its speed that a bounce leaves, and metres round it.
    const float Bounce = 0.42f, Radius = 0.05f;

    const float Gravity = 9.81f;

    /// Metres within which people look where something breaks.
    const float Noise = 9;

    /// <summary>Seconds for which a flare shines.</summary>
    const float Shines = 15;

    Controller? owner;
    int item;
    Vector3 velocity, spin;
    float age;

    /// Whether one throws it, rather than using it.
    public static bool IsThrowable(int item) => item is ThrownItems.Bottle or ThrownItems.Banger or ThrownItems.SmokePot
        or ThrownItems.FireBottle or ThrownItems.SignalFlare;

    /// Everybody sees it fly alike: from the same place it goes the same way.
    public static async Task Throw(Controller owner, int item, Vector3 place, Vector3 velocity)
    {
        if (ConfigLoader.ItemMap.GetValueOrDefault(item)?.guid is not { Length: > 0 } name
            || await LoaderManager.InstantiateAsync($"Items/{name}.prefab") is not { } body)
            return;
        body.Transform.Position = place;
        var thrown = body.Add<Thrown>();
        (thrown.owner, thrown.item, thrown.velocity) = (owner, item, velocity);
        thrown.spin = new Vector3(540, 120, 60);
        AudioManager.Play3DAudioAtPos("Weapon_Swing", place);
    }

    bool IsBottle => item is ThrownItems.Bottle or ThrownItems.FireBottle;

    protected override void Update()
    {
        age += Time.Delta;
        if (!IsBottle && age >= ThrownItems.Fuse)
        {
            GoOff();
            return;
        }
        velocity.Y -= Gravity * Time.Delta;
        var place = Transform.Position;
        var next = place + velocity * Time.Delta;
        if (LineOfFire.Find(place, next + Vector3.Normalize(velocity) * Radius, owner, out var met, Radius))
        {
            if (IsBottle || age > 10)
            {
                Break(met);
                return;
            }
            var normal = met.Surface?.Normal ?? -Vector3.Normalize(velocity);
            if (velocity.Length() > 1)
                AudioManager.Play3DAudioAtPos("Weapon_HitMetal", place);
            velocity = Vector3.Reflect(velocity, normal) * Bounce;
            spin *= Bounce;
            next = met.Place + normal * Radius;
            // It has come to rest.
            if (velocity.Length() < 0.6f)
                velocity = spin = default;
        }
        Transform.Position = next;
        Transform.Rotation *= Angles.ToRotation(spin * Time.Delta);
    }

    void Break(in Met met)
    {
        EffectManager.PlayWithAutoFree("Effects/BottleBreaks.prefab", position: met.Place, limitNum: 12).Forget();
        AudioManager.Play3DAudioAtPos("vehicle_glass_break", met.Place);
        if (item == ThrownItems.FireBottle)
            EffectManager.PlayWithFreeTime("Effects/GroundFire.prefab", ThrownItems.FireLasts, position: met.Place).Forget();
        Frighten(met.Place, Noise);
        Object.Destroy();
    }

    void GoOff()
    {
        if (item == ThrownItems.SmokePot)
            EffectManager.PlayWithFreeTime("Effects/SmokeCloud.prefab", 16, position: Transform.Position).Forget();
        else if (item == ThrownItems.SignalFlare)
            EffectManager.PlayWithFreeTime("Effects/Flare.prefab", Shines, position: Transform.Position).Forget();
        else
            Blast.Create(Transform.Position, owner);
        Object.Destroy();
    }

    static void Frighten(Vector3 place, float distance) =>
        DefaultWorldUtils.DefaultWorld?.System<CitySim.Crowd.Fear.AreaTriggerSystem>().CreateScaryTrigger(place, distance);
}
