using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Combat;

/// <summary>
/// A thrown item. Bottles break on impact, and people flinch at the splinters; all other items bounce, roll and go off after a fixed time.
/// </summary>
public sealed class Thrown : ClientProjectile
{
    /// <summary>Share of the speed that remains after a bounce.</summary>
    const float Bounce = 0.42f;

    /// <summary>Radius of the item in metres.</summary>
    const float Radius = 0.05f;

    const float Gravity = 9.81f;

    /// <summary>Distance in metres within which breaking glass attracts or scares people.</summary>
    const float Noise = 9;

    /// <summary>Seconds for which a flare burns.</summary>
    const float Shines = 15;

    Controller? owner;
    int item;
    Vector3 velocity, spin;
    float age;

    /// <summary>Returns true for items that are thrown instead of used.</summary>
    public static bool IsThrowable(int item) => item is ThrownItems.Bottle or ThrownItems.Banger or ThrownItems.SmokePot
        or ThrownItems.FireBottle or ThrownItems.SignalFlare;

    /// <summary>Throws an item. All clients calculate the same flight from the same start.</summary>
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
            // The item has come to rest.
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
        // The rays start in front of the surface that the bottle has hit.
        var place = met.Place - Vector3.Normalize(velocity) * 2 * Radius;
        if (owner is PlayerController && item == ThrownItems.Bottle)
            Annoy(place);
        if (met.Body is { } body)
            CalculateDamage(body, Vector3.Normalize(velocity));
        Explosion(place);
        Object.Destroy();
    }

    /// <summary>
    /// Lets the nearest NPC take the local player's bottle personally. The server decides how, as soon as the NPC no longer staggers. A
    /// burning bottle makes people run away instead.
    /// </summary>
    void Annoy(Vector3 place)
    {
        if (VeyraPhysicsUtil.GetClosestNPC(place, explosionRange)?.Get<MonsterController>() is { IsHumanoid: true, GunFightComp: null } npc)
            npc.SyncStateComp.TryChangeToFastReflexSubState(FastReflexType.Fear, DataManager.PlayerEntityId);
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
