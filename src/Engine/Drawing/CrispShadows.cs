namespace Engine.Drawing;

/// Chooses whose shadow gets a tile of its own in a small map, and fits the tile closely around it. Tiles have the depths of
/// the sun's map, so shaders find their places in them from those in that map.
sealed class CrispShadows
{
    internal const int Most = 4;

    /// Farther than this a shadow matters no less.
    const float Far = 100;

    /// Metres behind the caster in which its shadow falls.
    const float Fall = 30;

    /// Tiles grow in such steps, in metres, and stand on whole texels, or edges would crawl.
    const float Step = 0.5f;

    readonly DrawList casters = new();
    readonly (float Priority, PerObjShadowRenderingController? Caster, Bounds Box)[] chosen =
        new (float, PerObjShadowRenderingController?, Bounds)[Most];

    int count;

    /// Whether it has a tile in this frame.
    internal bool Has(PerObjShadowRenderingController? caster)
    {
        for (var i = 0; i < count && caster != null; i++)
            if (chosen[i].Caster == caster)
                return true;
        return false;
    }

    /// The view leads from the world to places and depths in the sun's map, which spans so many metres.
    internal void Read(FramePacket packet, Camera camera, in Matrix4x4 view, float mapWidth)
    {
        count = 0;
        packet.Crisp.Clear();
        var wanted = Math.Min(packet.Quality.CrispShadows, Most);
        if (wanted == 0)
            return;
        Choose(camera, wanted);
        for (var i = 0; i < count; i++)
            packet.Crisp.Add(Write(packet, chosen[i].Caster!, chosen[i].Box.Transformed(view), view, mapWidth));
    }

    void Choose(Camera camera, int wanted)
    {
        var sight = camera.Frustum;
        var eye = camera.Transform.Position;
        var forward = camera.Transform.Forward;
        var fall = -Graphics.Daylight.SunDirection * Fall;
        foreach (var caster in PerObjShadowRenderingController.Running)
        {
            if (!caster.IsCastingShadow || BoxOf(caster) is not { IsEmpty: false } box || !Falls(sight, box, fall))
                continue;
            var away = box.Center - eye;
            var distance = away.Length();
            var priority = MathF.Min(distance * distance / (Far * Far), 1) + .5f
                - .5f * Vector3.Dot(forward, away / MathF.Max(distance, 1e-3f));
            var at = count;
            while (at > 0 && chosen[at - 1].Priority > priority)
                at--;
            if (at >= wanted)
                continue;
            count = Math.Min(count + 1, wanted);
            Array.Copy(chosen, at, chosen, at + 1, count - at - 1);
            chosen[at] = (priority, caster, box);
        }
    }

    static Bounds BoxOf(PerObjShadowRenderingController caster)
    {
        var box = Bounds.Empty;
        foreach (var renderer in caster.Renderers)
            if (renderer.IsRunning && SunShadow.Casts(renderer))
                box = box.With(renderer.WorldBounds);
        return box;
    }

    /// Whether the camera may see something on which the shadow falls.
    static bool Falls(in Frustum sight, in Bounds box, Vector3 fall)
    {
        var half = box.Size / 2;
        foreach (ref readonly var plane in sight)
        {
            var reach = Vector3.Dot(Vector3.Abs(plane.Normal), half) + MathF.Max(Vector3.Dot(plane.Normal, fall), 0);
            if (Plane.DotCoordinate(plane, box.Center) + reach < 0)
                return false;
        }
        return true;
    }

    CrispTile Write(FramePacket packet, PerObjShadowRenderingController caster, in Bounds place, in Matrix4x4 view, float mapWidth)
    {
        casters.Clear();
        foreach (var renderer in caster.Renderers)
            if (renderer.IsRunning && SunShadow.Casts(renderer))
                SunShadow.Add(casters, renderer.Mesh!, packet.Pack(renderer));
        casters.Sort();
        var size = MathF.Ceiling(MathF.Max(place.Size.X, place.Size.Y) * mapWidth * 1.1f / Step) * Step / mapWidth;
        var texel = size / CrispTile.Size;
        var corner = new Vector2(MathF.Floor((place.Center.X - size / 2) / texel),
            MathF.Floor((place.Center.Y - size / 2) / texel)) * texel;
        var toTile = new Vector4(1 / size, 1 / size, -corner.X / size, -corner.Y / size);
        return new CrispTile(toTile, casters.Write(packet, 0, casters.Count).Solid, SunShadow.ToClip(view
            * Matrix4x4.CreateScale(toTile.X, toTile.Y, 1) * Matrix4x4.CreateTranslation(toTile.Z, toTile.W, 0)));
    }
}
