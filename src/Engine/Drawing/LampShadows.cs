using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>
/// Draws the shadows of people, cars and small objects for the two nearest lamps that ask for it. Each lamp has a shadow map that looks
/// straight down, so objects as high as the lamp, such as its own post, cast no shadow.
/// </summary>
sealed class LampShadows
{
    internal const int Most = 2;

    /// <summary>Distance in metres from the camera up to which lamps cast shadows.</summary>
    const float Far = 35;

    /// <summary>Difference in distance, in metres, over which a lamp's shadow fades before another lamp replaces it.</summary>
    const float Fade = 4;

    /// <summary>Height in metres below the lamp at which objects begin to cast shadows.</summary>
    const float Near = 0.3f;

    /// <summary>Length in metres above which objects are too large to cast a shadow in the light of a lamp.</summary>
    const float Longest = 14;

    readonly DrawList casters = new();
    readonly RendererLists renderers = new();
    readonly (float Distance, Lamp? Lamp)[] chosen = new (float, Lamp?)[Most + 1];

    /// <summary>Returns whether the lamp has a shadow map in this frame. Shaders then compute its light themselves.</summary>
    internal bool Has(Lamp lamp)
    {
        for (var i = 0; i < Most; i++)
            if (chosen[i].Lamp == lamp)
                return true;
        return false;
    }

    internal void Read(FramePacket packet, Vector3 eye)
    {
        Array.Fill(chosen, (Far, null));
        packet.LampTiles.Clear();
        if (packet.Quality.CrispShadows == 0)
            return;
        foreach (var lamp in Lamp.Running)
            if (lamp is { HasShadow: true, Angle: >= 360, StrengthNow: > 0 })
                Choose(lamp, Vector3.Distance(lamp.Transform.Position, eye));
        for (var i = 0; i < Most; i++)
            if (chosen[i].Lamp is { } lamp)
                packet.LampTiles.Add(Write(packet, lamp, Math.Clamp((chosen[Most].Distance - chosen[i].Distance) / Fade, 0, 1)));
    }

    void Choose(Lamp lamp, float distance)
    {
        for (var i = 0; i < chosen.Length; i++)
            if (distance < chosen[i].Distance)
            {
                Array.Copy(chosen, i, chosen, i + 1, Most - i);
                chosen[i] = (distance, lamp);
                return;
            }
    }

    LampTile Write(FramePacket packet, Lamp lamp, float strength)
    {
        var place = lamp.Transform.Position;
        casters.Clear();
        renderers.FindCasting();
        foreach (var list in renderers)
            foreach (var renderer in list)
                if (SunShadow.Casts(renderer) && IsBelow(renderer.WorldBounds, place, lamp.Range))
                    SunShadow.Add(casters, renderer.Mesh!, packet.Pack(renderer));
        foreach (var copies in MovingCopies.Running)
            if (copies.Shadows != ShadowMode.None && copies.Levels.Length > 0)
                AddCopies(copies, place, lamp.Range);
        casters.Sort();
        return new LampTile(ViewFrom(place, lamp.Range), casters.Write(packet, 0, casters.Count).Solid, new Vector4(place, lamp.Range),
            new Vector4(lamp.LightNow, strength));
    }

    void AddCopies(MovingCopies copies, Vector3 place, float range)
    {
        var mesh = copies.Caster ?? copies.Levels[SunShadow.CastingLevel(copies.Levels.Length)].Mesh;
        foreach (ref readonly var copy in CollectionsMarshal.AsSpan(copies.Items))
            if (IsBelow(mesh.Data.Bounds.Transformed(copy.Place), place, range))
                SunShadow.Add(casters, mesh, new Instance(copy, 0));
    }

    static bool IsBelow(in Bounds box, Vector3 place, float range)
    {
        var away = Vector3.Clamp(place, box.Min, box.Max) - place;
        return box.Max.Y < place.Y - Near && new Vector2(away.X, away.Z).LengthSquared() < range * range
            && box.Max.Y > place.Y - range && MathF.Max(box.Size.X, box.Size.Z) < Longest;
    }

    /// <summary>Returns the matrix from the world to the lamp's map, from -1 to 1, which is as wide as its light on the ground.</summary>
    static Matrix4x4 ViewFrom(Vector3 place, float range)
    {
        var widening = 1 / MathF.Max(range / MathF.Max(place.Y, 2), 1);
        var depth = range * 2 / (range * 2 - Near);
        return new Matrix4x4(
            widening, 0, 0, 0,
            0, 0, -depth, -1,
            0, widening, 0, 0,
            -place.X * widening, -place.Z * widening, depth * (place.Y - Near), place.Y);
    }
}
