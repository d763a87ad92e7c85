/*
 * Moves a lamp's placement between the halos and a list of dark ones, so that the same placement
 * returns when the lamp is lit again. Calls do nothing while no instance is enabled.
 */
using Engine.Drawing;

namespace Veyra.World.City;

/// <summary>Switches the light halos of single street lamps on and off.</summary>
public sealed class LampHalos : Component
{
    static LampHalos? running;

    readonly List<Placement> dark = [];

    public static void Switch(Vector3 place, bool isLit)
    {
        if (running?.Get<Placements>() is not { } halos)
            return;
        if (isLit)
        {
            if (running.dark.FindIndex(IsThere) is var at and >= 0)
            {
                halos.Add(running.dark[at]);
                running.dark.RemoveAt(at);
            }
            return;
        }
        for (var i = 0; i < halos.Count; i++)
            if (IsThere(halos[i]))
            {
                running.dark.Add(halos[i]);
                halos.RemoveAt(i);
                return;
            }

        // Compares squares: 0.25 means within half a metre.
        bool IsThere(Placement halo) => Vector3.DistanceSquared(halo.Position, place) < 0.25f;
    }

    protected override void OnEnable() => running = this;

    /// <summary>
    /// Leaves the field alone if another instance has taken over since.
    /// </summary>
    protected override void OnDisable() => running = running == this ? null : running;
}
