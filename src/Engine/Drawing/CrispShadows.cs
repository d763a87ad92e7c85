namespace Engine.Drawing;

/// <summary>
/// Gives the most important people and cars a shadow tile of their own, fitted closely around each. Tiles share the depth range of the
/// sun's shadow map, so shaders convert positions in that map to positions in a tile.
/// </summary>
sealed class CrispShadows
{
    internal const int Most = 4;

    /// <summary>Distance in metres beyond which a caster's priority no longer falls.</summary>
    const float Far = 100;

    /// <summary>Length in metres of the shadow that a caster may throw, used to test whether it is in view.</summary>
    const float Fall = 30;

    /// <summary>
    /// Step in metres by which tile sizes grow. Tiles are also aligned to whole texels; otherwise shadow edges would crawl.
    /// </summary>
    const float Step = 0.5f;

    readonly DrawList casters = new();
    readonly (float Priority, PerObjShadowRenderingController? Caster, Bounds Box)[] chosen =
        new (float, PerObjShadowRenderingController?, Bounds)[Most];

    int count;

    /// <summary>Returns whether the caster has a tile in this frame.</summary>
    internal bool Has(PerObjShadowRenderingController? caster)
    {
        for (var i = 0; i < count && caster != null; i++)
            if (chosen[i].Caster == caster)
                return true;
        return false;
    }

    /// <summary>
    /// Writes the tiles of this frame. The view matrix leads from the world to the sun's shadow map, which is mapWidth metres wide.
    /// </summary>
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
        caster.ForgetLostParts();
        foreach (var renderer in caster.Renderers)
            if (renderer.IsRunning && SunShadow.Casts(renderer))
                box = box.With(renderer.WorldBounds);
        return box;
    }

    /// <summary>Returns whether the shadow of a box may fall on something within the frustum.</summary>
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
