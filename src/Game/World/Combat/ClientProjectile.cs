using Engine.Physics;

namespace Veyra.World.Combat;

/// <summary>A projectile whose splinters people around it feel. Each client simulates it, and nobody loses health.</summary>
public abstract class ClientProjectile : Behaviour
{
    /// <summary>Distance in metres that the splinters fly.</summary>
    public float explosionRange = 3;

    static readonly int people = Layers.Mask("Npc", "Player", "Ped");

    /// <summary>The people whom the current explosion, or the projectile just before it, has already hit.</summary>
    readonly HashSet<Controller> hitObjects = [];

    /// <summary>Sends <see cref="WeaponEvents"/>.OnHit once to everybody whom the splinters reach. Walls stop them.</summary>
    protected virtual void Explosion(Vector3 place)
    {
        foreach (var way in VeyraPhysicsUtil.fan)
            if (VeyraPhysicsUtil.FindBody(place, way, explosionRange, people, out _) is { } body)
                CalculateDamage(body, way);
        hitObjects.Clear();
    }

    /// <summary>Sends OnHit to a person, unless the current explosion has already hit that person.</summary>
    protected void CalculateDamage(Controller body, Vector3 way)
    {
        if (hitObjects.Add(body))
            body.GetComp<EventComp>()?.SendEvent(EntityEventId.OnHit, way, this);
    }
}
