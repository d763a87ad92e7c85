using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>
/// Decides what is drawn into the sun's shadow map. Resting objects are drawn again only when the map is out of date, a quarter per frame.
/// Moving objects are drawn in every frame.
/// </summary>
sealed class SunShadow
{
    const float Depth = 300;

    /// <summary>Distance of the map's centre ahead of the camera, as a share of Quality.ShadowDistance.</summary>
    const float Ahead = 0.72f;

    const float MovingReach = 30;

    /// <summary>
    /// Length in metres of the longest shadow of a moving object. The object is skipped if no shadow of that length can be in view.
    /// </summary>
    const float LongestFall = 6;
    const int Pieces = 4;

    /// <summary>Sine of the sun's height from which the map lies on the ground. Below, the shadows of roofs would leave it.</summary>
    const float HighSun = 0.6f;

    /// <summary>Strength of light below which missing shadows aren't noticed for some frames, as when the moon replaces the sun.</summary>
    const float Faint = 0.01f;

    /// <summary>Frames without movement after which an object counts as resting.</summary>
    const int RestFrames = 60;

    readonly DrawList still = new();
    readonly DrawList moving = new();
    readonly RendererLists renderers = new();
    readonly CrispShadows crisp = new();
    Matrix4x4 spareView;
    Vector3 center, spareCenter;
    Vector3 sunDirection, spareSunDirection;
    int epoch;
    int drawnEpoch = -1;
    int piece = Pieces;
    int lastStart;
    int changes;
    int spareSize;
    float spareReach;
    int shadowMark;
    bool hasChanged;

    /// <summary>Matrix from the world to positions and depths in the finished map.</summary>
    internal Matrix4x4 View { get; private set; }

    /// <summary>Width and height of the finished map in texels.</summary>
    internal int Size { get; private set; }

    /// <summary>Metres from the centre of the finished map to its sides.</summary>
    internal float Reach { get; private set; }

    internal void Read(FramePacket packet, Camera camera, InstancedDraws instanced)
    {
        var light = camera.Light ?? Graphics.Daylight;
        if (light.Sun == Vector3.Zero || packet.Quality.ShadowMapSize == 0)
        {
            drawnEpoch = -1;
            piece = Pieces;
            View = default;
            Size = packet.Quality.ShadowMapSize;
            Reach = packet.Quality.ShadowDistance;
            packet.Crisp.Clear();
            return;
        }
        var forward = camera.Transform.Forward with { Y = 0 };
        var eye = camera.Transform.Position;
        var focus = eye + (forward.LengthSquared() > 1e-4f ? Vector3.Normalize(forward) : Vector3.Zero)
            * (packet.Quality.ShadowDistance * Ahead);
        // The city's ground is at height 0, but a stage with its own light may be at any height.
        focus.Y = camera.Light == null ? 0 : eye.Y;

        renderers.FindCasting();
        hasChanged |= instanced.ShadowMark != shadowMark;
        var isFirst = drawnEpoch < 0 || Vector3.Distance(focus, center) > MathF.Max(Reach, packet.Quality.ShadowDistance);
        var isUrgent = isFirst && light.Sun.Length() > Faint;
        if (isUrgent || piece == Pieces && (isFirst || IsOutdated(focus, light.SunDirection)
            || packet.Quality.ShadowMapSize != Size || packet.Quality.ShadowDistance != Reach))
            Start(packet, focus, light.SunDirection, instanced);
        if (piece < Pieces)
            DrawPieces(packet, isUrgent ? Pieces : piece + 1);
        if (drawnEpoch < 0)
            return;
        packet.Shadow.View = ToClip(View);
        crisp.Read(packet, camera, View, Reach * 2);
        DrawMoving(packet, eye, camera.Frustum);
    }

    bool IsOutdated(Vector3 focus, Vector3 sun) =>
        Vector3.Distance(focus, center) > 10
        || Vector3.Dot(sun, sunDirection) < 0.99999f
        || (hasChanged || MeshRenderer.StillRemoved + Placements.Changes != changes) && Time.Frame - lastStart > 15;

    void Start(FramePacket packet, Vector3 focus, Vector3 sun, InstancedDraws instanced)
    {
        epoch++;
        piece = 0;
        spareSize = packet.Quality.ShadowMapSize;
        spareReach = packet.Quality.ShadowDistance;
        lastStart = Time.Frame;
        changes = MeshRenderer.StillRemoved + Placements.Changes;
        shadowMark = instanced.ShadowMark;
        hasChanged = false;
        spareCenter = focus;
        spareSunDirection = sun;
        spareView = ViewFrom(focus, sun);
        packet.Shadow.StartsSpare = true;

        still.Clear();
        var frustum = Frustum.From(ToClip(spareView));
        foreach (var list in renderers)
            foreach (var renderer in list)
                if (Casts(renderer) && Rests(renderer) && frustum.Sees(renderer.WorldBounds))
                {
                    renderer.EnterShadowMap(epoch);
                    Add(still, renderer.Caster ?? renderer.Mesh!, new Instance(renderer.Transform.World));
                }
        foreach (var placements in Placements.Running)
            if (placements.Shadows != ShadowMode.None && placements.Levels.Length > 0)
                AddPlacements(placements, frustum);
        foreach (var draw in instanced.All)
            if (draw.CastsShadow)
                foreach (ref readonly var place in instanced.PlacesOf(draw))
                    if (frustum.Sees(draw.Mesh.Data.Bounds.Transformed(place)))
                        still.Draw(draw.Mesh, draw.Part, Material.Standard, default, 0, still.Add(new Instance(place)));
        still.Sort();
    }

    void DrawPieces(FramePacket packet, int until)
    {
        packet.Shadow.SpareView = ToClip(spareView);
        packet.Shadow.SpareSize = spareSize;
        packet.Shadow.Still = still.Write(packet, still.Count * piece / Pieces, still.Count * until / Pieces).Solid;
        piece = until;
        if (piece < Pieces)
            return;
        packet.Shadow.FinishesSpare = true;
        View = spareView;
        (Size, Reach) = (spareSize, spareReach);
        center = spareCenter;
        sunDirection = spareSunDirection;
        drawnEpoch = epoch;
    }

    void DrawMoving(FramePacket packet, Vector3 eye, in Frustum sight)
    {
        moving.Clear();
        var area = Bounds.Empty;
        foreach (var list in renderers)
            foreach (var renderer in list)
                if (Casts(renderer))
                    area = area.With(AddMoving(renderer, packet, eye, sight));
        foreach (var copies in MovingCopies.Running)
            if (copies.Shadows != ShadowMode.None && copies.Levels.Length > 0)
                area = area.With(AddCopies(copies, eye, sight));
        moving.Sort();
        packet.Shadow.MovingArea = area;
        packet.Shadow.Moving = moving.Write(packet, 0, moving.Count).Solid;
    }

    /// <summary>
    /// Adds a renderer unless the finished map already shows it or its shadow can't be seen. Returns the part of the map that it covers.
    /// </summary>
    Bounds AddMoving(MeshRenderer renderer, FramePacket packet, Vector3 eye, in Frustum sight)
    {
        var bounds = renderer.WorldBounds;
        if (renderer.IsInShadowMap(drawnEpoch))
        {
            hasChanged |= renderer.LastMoved > lastStart || HasOwnShadow(renderer);
            return Bounds.Empty;
        }
        if (crisp.Has(renderer.ShadowOwner))
            return Bounds.Empty;
        hasChanged |= Rests(renderer) && !renderer.IsInShadowMap(epoch) && IsInSpareMap(bounds.Center);
        if (Vector3.Distance(eye, bounds.Center) > MovingReach || IsTooSmall(bounds)
            || !sight.Sees(bounds.Center, bounds.Size.Length() / 2 + LongestFall))
            return Bounds.Empty;
        Add(moving, renderer.Caster ?? renderer.Mesh!, packet.Pack(renderer));
        return bounds.Transformed(View);
    }

    bool IsInSpareMap(Vector3 place)
    {
        var at = Vector3.Transform(place, spareView);
        return MathF.Min(at.X, at.Y) > 0 && MathF.Max(at.X, at.Y) < 1;
    }

    /// <summary>Whether an object is smaller than three texels of the shadow map, such as eyelashes.</summary>
    bool IsTooSmall(in Bounds box) => MathF.Max(box.Size.X, MathF.Max(box.Size.Y, box.Size.Z)) < 6 * Reach / Size;

    internal static bool Casts(MeshRenderer renderer) =>
        renderer.Mesh != null && renderer.Shadows != ShadowMode.None && renderer.Material.Blend == Blend.None
        && (renderer.Levels == null || renderer.Level == CastingLevel(renderer.Levels.Count));

    /// <summary>Returns the level of detail that casts shadows: the third, or the last if there are fewer.</summary>
    internal static int CastingLevel(int levels) => Math.Min(levels - 1, 2);

    static bool Rests(MeshRenderer renderer) =>
        !renderer.IsSkinned && renderer.LastMoved < Time.Frame - RestFrames && !HasOwnShadow(renderer);

    /// <summary>
    /// Returns whether the renderer may get a shadow tile of its own. Such a renderer must not be in the map of resting objects as well.
    /// </summary>
    static bool HasOwnShadow(MeshRenderer renderer) => renderer.ShadowOwner != null && Graphics.Quality.CrispShadows > 0;

    internal static void Add(DrawList list, Mesh mesh, in Instance instance)
    {
        var first = list.Add(instance);
        for (var part = 0; part < mesh.Data.Parts.Length; part++)
            list.Draw(mesh, part, Material.Standard, default, 0, first);
    }

    void AddPlacements(Placements placements, in Frustum frustum)
    {
        var mesh = placements.Levels[CastingLevel(placements.Levels.Length)].Mesh;
        var bounds = placements.Measure();
        for (var i = 0; i < bounds.Length; i++)
        {
            if (!frustum.Sees(bounds[i]))
                continue;
            Add(still, mesh, new Instance(placements[i], 0));
        }
    }

    /// <summary>Adds the moving copies and returns the part of the map that they cover.</summary>
    Bounds AddCopies(MovingCopies copies, Vector3 eye, in Frustum sight)
    {
        var mesh = copies.Caster ?? copies.Levels[CastingLevel(copies.Levels.Length)].Mesh;
        var reach = mesh.Data.Bounds.Size.Length() / 2 + LongestFall;
        var area = Bounds.Empty;
        foreach (ref readonly var copy in CollectionsMarshal.AsSpan(copies.Items))
        {
            var place = copy.Place.Translation;
            if (Vector3.DistanceSquared(eye, place) > copies.ShadowReach * copies.ShadowReach || !sight.Sees(place, reach))
                continue;
            Add(moving, mesh, new Instance(copy, 0));
            area = area.With(mesh.Data.Bounds.Transformed(copy.Place * View));
        }
        return area;
    }

    /// <summary>
    /// Returns the matrix from the world to the map. It is aligned to whole texels; otherwise shadow edges would crawl. A high sun projects
    /// everything onto the ground instead of a plane that faces it. Rows and columns of the map then run along most streets, and awnings
    /// cast straight edges onto walls that the sun only grazes, instead of teeth.
    /// </summary>
    Matrix4x4 ViewFrom(Vector3 focus, Vector3 sun)
    {
        var pose = Matrix4x4.CreateFromQuaternion(Angles.Looking(-sun, Vector3.UnitY));
        Matrix4x4.Invert(pose, out var view);
        if (sun.Y > HighSun)
        {
            (view.M11, view.M21, view.M31) = (1, -sun.X / sun.Y, 0);
            (view.M12, view.M22, view.M32) = (0, -sun.Z / sun.Y, 1);
        }
        var texel = spareReach * 2 / spareSize;
        var place = Vector3.Transform(focus, view);
        place.X = MathF.Round(place.X / texel) * texel;
        place.Y = MathF.Round(place.Y / texel) * texel;
        return view * Matrix4x4.CreateTranslation(spareReach - place.X, spareReach - place.Y, Depth / 2 - place.Z)
            * Matrix4x4.CreateScale(1 / (spareReach * 2), 1 / (spareReach * 2), 1 / Depth);
    }

    internal static Matrix4x4 ToClip(in Matrix4x4 view) => view * Matrix4x4.CreateScale(2, 2, 1) * Matrix4x4.CreateTranslation(-1, -1, 0);
}
